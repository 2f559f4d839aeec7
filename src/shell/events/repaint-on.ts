import { pages } from '../pages';
import { render } from '../render';
import { renderTabbar } from '../tabbar';
import { ui } from '../ui';
import type { View } from '../views';

/** Lists of posts, beside the community. */
export const POST_LISTS = [
  'profile',
  'userProfile',
  'myPosts',
  'favorites',
] as const satisfies readonly View[];

/** Repaints when one of these views is open. Elsewhere the news only shows on the tab bar. */
export function repaintOn(...views: readonly View[]): void {
  if (views.includes(ui.view)) render();
  else renderTabbar();
}

/** The security centre brings itself up to date, with its counters and open sections. */
export function repaintSecurity(): void {
  if (ui.view !== 'security') return;
  try {
    pages.patchSecurity?.();
  } catch {
    // The next repaint shows the news.
  }
}
