import { renderQuietly } from '../../shell/render';
import { scrollArea } from '../../shell/scroll';
import { patchCommunityFeed } from '../feed-poll';

/** The community lies under the reader's eyes: only the cards that changed are written, if possible. */
export function repaintFeed(): void {
  if (!patchCommunityFeed(scrollArea()?.scrollTop ?? 0)) renderQuietly();
}
