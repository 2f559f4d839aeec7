import { G } from '../core/app';
import { byId } from '../core/dom';
import { offers, tell } from '../core/native';
import { Store } from '../core/store';
import { ui } from './ui';

/** The phone paints its own bars; each page melts out of these colours. */
interface Bars {
  status: string;
  darkIcons: boolean;
  foot: string;
}

const WHITE = '#FFFFFF';
const BLACK = '#000000';

function barsOf(view: typeof ui.view): Bars {
  if (G.viewerOpen?.()) return { status: BLACK, darkIcons: false, foot: BLACK };
  switch (view) {
    case 'messages':
    case 'community':
      return { status: '#F5F7FA', darkIcons: true, foot: WHITE };
    case 'thanks':
      return { status: '#071426', darkIcons: false, foot: WHITE };
    case 'zhiri':
      return { status: '#F4F1EA', darkIcons: true, foot: '#F4F1EA' };
    case 'profile':
    case 'userProfile': {
      const shown = view === 'profile' ? 'me' : (ui.profileUid ?? 'me');
      return {
        status: Store.user(shown).bgImg ? '#16233D' : '#2F6BFF',
        darkIcons: false,
        foot: WHITE,
      };
    }
    default:
      return { status: WHITE, darkIcons: true, foot: WHITE };
  }
}

export function syncStatusBar(): void {
  if (!offers('statusBar')) return;
  const { status, darkIcons, foot } = barsOf(ui.view);
  tell('statusBar', status, darkIcons);
  tell('setNavColor', foot, foot !== BLACK);
}

/** Tells the style sheets what is on the screen. A profile's header runs up under the status bar. */
export function updateChrome(): void {
  const frame = byId('frame');
  if (!frame) return;
  frame.dataset.view = ui.view;
  frame.classList.toggle('prof-top', ui.view === 'profile' || ui.view === 'userProfile');
}
