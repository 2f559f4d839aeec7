import { openDialog } from '../shell/frame/dialog';
import { topLayer } from '../shell/frame/layers';
import { goBack } from '../shell/page/navigate';
import { releaseHistory } from '../shell/page/way-back';
import { needsName } from './coins/wallet';
import { buyNo } from './kitchen/shop';
import { cancelRename } from './naming';
import type { Cue } from './sound/cues';
import { startBgm, stopBgm } from './sound/music';
import { showPane } from './state/panes';
import type { Pane } from './state/record';
import { isInHut } from './state/repaint';
import { ensure } from './state/state';
import { chatRulesClose } from './talk/open';
import { areRulesOpen } from './talk/ui';

/** Where one step back leads; from all others it leads into the room. */
const BACK: Partial<Record<Pane, readonly [Pane, Cue]>> = {
  read: ['list', 'page'],
  letter: ['mail', 'tap'],
  notice: ['mail', 'tap'],
  mail: ['phone', 'tap'],
  coins: ['phone', 'tap'],
  chat: ['phone', 'tap'],
  shop: ['phone', 'tap'],
  cart: ['phone', 'tap'],
  checkout: ['phone', 'tap'],
};

const FADE = 1000;
const GONE = 980;

let isLeaving = false;

/** One step back, as the arrow, the key and the swipe mean it. The room asks before it is left. */
export function back(): void {
  if (isLeaving || closeQuestion()) return;
  const { pane } = ensure();
  // Before she knows a name, the flyleaf is the whole hut.
  if (pane === 'room' || needsName()) {
    askToLeave();
    return;
  }
  const [to, cue] = BACK[pane] ?? ['room', 'tap'];
  showPane(to, cue, to === 'mail' ? { mailOpen: '' } : {});
}

/** What lies over the page is put away first. */
function closeQuestion(): boolean {
  const top = topLayer();
  if (top) {
    top.back();
    startBgm();
  } else if (areRulesOpen()) chatRulesClose();
  else if (ensure().prevName) cancelRename();
  else if (ensure().pane === 'shop' && ensure().confirmBuy) buyNo();
  else return false;
  return true;
}

function askToLeave(): void {
  openDialog({
    title: '要离开芷日计划吗？',
    desc: '离开后小屋背景音乐和音效都会停。下次进来还会停在今天的小屋。',
    okText: '离开小屋',
    cancelText: '继续待着',
    onOk() {
      isLeaving = true;
      stopBgm(FADE);
      setTimeout(() => {
        isLeaving = false;
        // A notice may have led elsewhere while the music faded.
        if (!isInHut()) return;
        releaseHistory();
        goBack();
      }, GONE);
    },
    // A swipe back has silenced everything that played.
    onCancel: startBgm,
  });
}
