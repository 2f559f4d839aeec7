import { pages } from './pages';
import { renderAtOnce } from './render';

/** Shows the frame and title that the member has just put on, wherever their face or name stands. */
export function refreshVisibleDecor(): void {
  renderAtOnce();
}

declare module './pages' {
  interface PageTools {
    refreshVisibleDecor(): void;
  }
}
pages.refreshVisibleDecor = refreshVisibleDecor;
