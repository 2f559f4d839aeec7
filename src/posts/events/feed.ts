import { renderQuietly } from '../../shell/page/render';
import { captureScrollAnchor, restoreStageScroll, scrollArea } from '../../shell/page/scroll';
import { repaintCard } from '../repaint-post';

/** In a list of posts only the card of this one is written, so that it shows beside a film, too. */
export function showPostNews(postId: string): void {
  const top = scrollArea()?.scrollTop ?? 0;
  const anchor = top > 0 ? captureScrollAnchor() : null;
  if (!repaintCard(postId)) renderQuietly();
  else if (anchor) restoreStageScroll(top, anchor);
}
