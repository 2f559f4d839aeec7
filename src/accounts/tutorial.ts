import { Store } from '../core/document/store';
import { html } from '../core/markup/html';
import { openDialog } from '../shell/frame/dialog';
import { go, switchTab } from '../shell/page/navigate';
import { render } from '../shell/page/render';
import { scrollArea } from '../shell/page/scroll';
import { ui } from '../shell/state/ui';
import { requestNotifyPermission } from './notify-actions';
import { LAST_STEP } from './tutorial-page';

export function previousStep(): void {
  turnTo(Math.max(0, ui.tutStep - 1));
}

export function nextStep(): void {
  if (ui.tutStep < LAST_STEP) {
    turnTo(ui.tutStep + 1);
    return;
  }
  const isNewcomer = ui.freshAccount;
  endTutorial();
  if (isNewcomer) setTimeout(welcome, 420);
  else requestNotifyPermission();
}

/** Each is read from its beginning, however far the one before was scrolled. */
function turnTo(step: number): void {
  ui.tutStep = step;
  render();
  scrollArea()?.scrollTo(0, 0);
}

/** Whoever is in a hurry is asked for notices a little later, and greeted by nobody. */
export function skipTutorial(): void {
  endTutorial();
  setTimeout(requestNotifyPermission, 600);
}

function endTutorial(): void {
  Store.get().settings.tutorialDone = true;
  Store.save();
  ui.freshAccount = false;
  ui.tutStep = 0;
  switchTab('messages');
}

function welcome(): void {
  openDialog({
    title: '欢迎来到岚汐',
    desc: html`你的檀芷歌二创社区已经准备好了。<br>先去添加一位同好吧，也可以进社区看看大家最近的作品。<br><span class="dialog-faint">遇到任何问题，都可以在官方会话找到我们。</span>`,
    okText: '去添加好友',
    cancelText: '先逛逛社区',
    onOk: () => go('addFriend'),
    onCancel: () => switchTab('community'),
  });
  requestNotifyPermission();
}

export function replayTutorial(): void {
  ui.tutStep = 0;
  ui.freshAccount = false;
  go('tutorial');
}
