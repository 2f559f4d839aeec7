import { paint, repaintAll, scrollArea } from './layer';
import { type Route, state } from './state';

/** Changes the page that fills the zone. The home page is found again where it was left. */
export function show(route: Route): void {
  if (state.route === route) {
    paint();
    return;
  }
  if (state.route === 'home') state.homeScroll = scrollArea()?.scrollTop ?? 0;
  state.route = route;
  repaintAll();
  const area = scrollArea();
  if (area && route === 'home') area.scrollTop = state.homeScroll;
}
