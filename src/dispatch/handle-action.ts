import { G } from '../core/base/app';
import { type Action, type ActionName, actionNamed, addActions } from '../core/markup/act';
import { NOTHING } from '../core/markup/html';
import { openDialog } from '../shell/frame/dialog';
import { render } from '../shell/page/render';
import { inRoom, roomWith } from '../shell/page/room';
import { change, ui } from '../shell/state/ui';
import { navigationActions } from './navigation';

addActions(navigationActions);

/** Runs an action, also one whose room has not been fetched yet. An unknown name does nothing. */
export function handleAction(name: string, id: string | null, control?: HTMLElement): void {
  const action = actionNamed(name);
  if (!action) {
    inRoom(roomWith(name), () => {
      if (actionNamed(name)) handleAction(name, id, control);
    });
    return;
  }
  if (ui.guest && !guestMay(action, id)) {
    askLogin(undefined, action.guestReads?.());
    return;
  }
  action.run(id, control);
}

function guestMay(action: Action, id: string | null): boolean {
  const allowed = action.guest;
  return typeof allowed === 'function' ? allowed(id) : allowed === true;
}

function askLogin(title = '请先登录', first = NOTHING): void {
  openDialog({
    title,
    html: first,
    desc: '未登录时只能浏览社区内容。聊天、发帖、关注、认证与各类申请都需要登录后使用。',
    okText: '去登录',
    cancelText: '继续浏览',
    onOk() {
      change({
        guest: false,
        view: 'auth',
        tab: 'messages',
        authMode: 'login',
        stack: [],
      });
      render();
    },
  });
}

declare module '../core/base/app' {
  interface App {
    /** For menus that offer what a control elsewhere does. */
    handleAction?(name: ActionName, id: string | null, control?: HTMLElement): void;
    askLogin?(title?: string): void;
  }
}
G.handleAction = handleAction;
G.askLogin = askLogin;
