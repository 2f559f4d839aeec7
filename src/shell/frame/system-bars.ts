import { offers, tell } from '../../core/base/native';
import { byId } from '../../core/markup/dom';
import { type Bars, pageOf } from '../state/pages';
import { ui } from '../state/ui';
import { layers } from './layers';

const WHITE = '#FFFFFF';
export const BLACK = '#000000';

/** What the sheets call by this name now, for the bars of pages that change with the theme. */
export function colourOf(role: `--${string}`): string {
  return getComputedStyle(document.body).getPropertyValue(role).trim();
}

function barsNow(): Bars {
  // A dialog leaves them to what it lies over.
  const seen = layers.findLast((layer) => layer.isScreen || layer.bars) ?? pageOf(ui.view);
  return seen.bars?.() ?? { status: WHITE, darkIcons: true, foot: WHITE };
}

export function syncStatusBar(): void {
  if (!offers('statusBar')) return;
  const { status, darkIcons, foot } = barsNow();
  tell('statusBar', status, darkIcons);
  tell('setNavColor', foot, foot !== BLACK);
}

/** Tells the style sheets what is on the screen. A profile's header runs up under the status bar. */
export function updateChrome(): void {
  const frame = byId('frame');
  if (!frame) return;
  frame.dataset.view = ui.view;
  const { headUnderBar, bars } = pageOf(ui.view);
  frame.classList.toggle('prof-top', headUnderBar === true);
  frame.style.setProperty('--status', (headUnderBar && bars?.().status) || null);
}
