import { API } from '../../core/api';
import { ADMIN_PASS } from '../../core/base/settings';
import { html } from '../../core/markup/html';
import { Refusal } from '../../core/server/request';
import { openDialog } from '../../shell/frame/dialog';
import { toast } from '../../shell/frame/toast';
import { render } from '../../shell/page/render';
import { change, ui } from '../../shell/state/ui';
import { adminMinorRefresh } from './minors/zone';
import { fetchAdmin, isShutOut } from './requests';
import { adminLoginFail, beginSession, showConsole, thisSession } from './session';
import { adminCacheRestore, adminRefresh } from './sync';

export function enterConsole(): void {
  if (!ui.adminAuthed) {
    askPassword();
    return;
  }
  showConsole();
  refreshShown();
}

export function refreshShown(): void {
  void adminRefresh();
  if (ui.adminTab === 'minorZone') void adminMinorRefresh();
}

function askPassword(): void {
  let typed = '';
  openDialog({
    title: '管理员登录',
    html: html`
      <p class="dialog-desc">管理后台仅供管理员使用。请输入管理员口令，普通用户无法进入。</p>
      <input class="dialog-input" type="password" maxlength="40" placeholder="管理员口令" aria-label="管理员口令"
        autocomplete="off" autocapitalize="off" autocorrect="off" spellcheck="false" enterkeyhint="go">`,
    className: 'adm-login',
    okText: '进入',
    onOpen: readyToType,
    onOk(value) {
      typed = value.trim();
    },
    afterClose: () => signIn(typed),
  });
}

/** The keyboard needs the dialog in its place before it opens. */
const FOCUS_AFTER = 260;

function readyToType(dialog: HTMLElement): void {
  const field = dialog.querySelector<HTMLInputElement>('.dialog-input');
  setTimeout(() => field?.focus(), FOCUS_AFTER);
  field?.addEventListener('keydown', ({ key }) => {
    if (key === 'Enter') dialog.querySelector<HTMLButtonElement>('.dlg-ok')?.click();
  });
}

/** Requests carry it in their head, where nothing else can stand. */
const SENDABLE = /^[ -~\u00a0-\u00ff]*$/;

function signIn(pass: string): void {
  if (!pass) {
    toast('请输入管理员口令');
  } else if (!API.isRemote()) {
    if (pass === ADMIN_PASS) {
      beginSession('');
      toast('已进入管理后台');
    } else {
      toast('口令不对');
    }
  } else if (SENDABLE.test(pass)) {
    beginSession(pass);
    void adminAuthThenLoad();
  } else {
    adminLoginFail();
  }
}

/** The small request proves the password before any data shows. */
async function adminAuthThenLoad(): Promise<void> {
  const isSame = thisSession();
  const reply = await fetchAdmin('/api/admin/minor/list', { timeout: 15_000, retry: 1 });
  if (!isSame()) return;
  if (isShutOut(reply)) {
    adminLoginFail();
    return;
  }
  if (reply instanceof Refusal) {
    adminLoginFail(reply.message);
    return;
  }
  if (reply instanceof Error) {
    change({ adminLoading: false, adminError: '后台连接失败，请检查网络后重试' });
    render();
    toast('后台连接失败，请稍后重试');
    return;
  }
  adminCacheRestore();
  ui.adminLoading = true;
  render();
  void adminRefresh();
  void adminMinorRefresh();
  toast('已进入管理后台');
}
