import { G } from '../../core/app';
import { renderQuietly } from '../render';
import { scrollArea } from '../scroll';

/** The community lies under the reader's eyes: only the cards that changed are written, if possible. */
export function repaintFeed(): void {
  const top = scrollArea()?.scrollTop ?? 0;
  if (!G.patchCommunityFeed?.(top)) renderQuietly();
}
