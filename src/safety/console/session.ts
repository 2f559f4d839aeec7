import { toast } from '../../shell/frame/toast';
import { go } from '../../shell/page/navigate';
import { render } from '../../shell/page/render';
import { change, ui } from '../../shell/state/ui';

/** Answers to what an earlier session has asked have nothing to say to this one. */
let session = 0;

/** Whether the operator who is signed in now still is, for whoever waits for an answer. */
export function thisSession(): () => boolean {
  const mine = session;
  return () => ui.adminAuthed && session === mine;
}

/** The password lives in `ui` alone and goes with the page. */
export function beginSession(adminPass: string): void {
  session++;
  change({
    adminAuthed: true,
    adminPass,
    adminCache: null,
    adminError: '',
    adminLoading: adminPass !== '',
    adminRefreshBusy: false,
    adminRetried: false,
  });
  showConsole();
}

function endSession(): void {
  session++;
  change({
    adminAuthed: false,
    adminPass: '',
    adminCache: null,
    adminError: '',
    adminLoading: false,
    adminRefreshBusy: false,
  });
}

export function adminLoginFail(message?: string): void {
  endSession();
  toast(message || '管理员口令不正确，请核对后重试');
  render();
}

/** The password held until now. Wherever the operator is, the console asks for it anew. */
export function loseSession(): void {
  endSession();
  toast('管理员登录已失效，请重新进入后台');
  showConsole();
}

export function showConsole(): void {
  if (ui.view === 'admin') render();
  else go('admin');
}
