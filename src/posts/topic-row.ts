import { byId } from '../core/markup/dom';
import { ui } from '../shell/state/ui';

/** The row of topics is wider than the phone. It stays where the member has moved it. */
export function restoreTopicRow(): void {
  // Rows begin there by themselves, and asking this one would lay out the page too early.
  const { topicScroll } = ui;
  if (!topicScroll) return;
  const place = (): void => {
    const row = byId('topicRow');
    if (row && row.scrollLeft !== topicScroll) row.scrollLeft = topicScroll;
  };
  place();
  requestAnimationFrame(place);
}
