import { renderQuietly } from '../../shell/page/render';
import { scrollArea } from '../../shell/page/scroll';
import { patchCommunityFeed } from '../feed-poll';

/** In the community only the cards that changed are written, so that they show beside a film, too. */
export function showPostNews(): void {
  if (!patchCommunityFeed(scrollArea()?.scrollTop ?? 0)) renderQuietly();
}
