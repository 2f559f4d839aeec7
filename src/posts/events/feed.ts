import { renderQuietly } from '../../shell/render';
import { scrollArea } from '../../shell/scroll';
import { patchCommunityFeed } from '../feed-poll';

/** In the community only the cards that changed are written, so that they show beside a film, too. */
export function showPostNews(): void {
  if (!patchCommunityFeed(scrollArea()?.scrollTop ?? 0)) renderQuietly();
}
