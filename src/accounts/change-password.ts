import { API } from '../core/api';
import { html, type Markup } from '../core/markup/html';
import { isAnswer } from '../core/server/request';
import { type Objection, openDialog } from '../shell/frame/dialog';
import { objectionPlace } from '../shell/frame/objection';
import { toast } from '../shell/frame/toast';
import { render } from '../shell/page/render';
import { ui } from '../shell/state/ui';
import { isAtSignIn } from '../shell/state/where';
import { refreshSelf } from '../shell/sync/self-refresh';
import { canBePassword, MAX_PASS, typedIn } from './sign-in-form';

export function changePassword(): void {
  if (!API.isRemote()) {
    toast('本地体验模式不支持修改口令');
    return;
  }
  openDialog({
    title: '修改登录口令',
    html: html`
      ${field('pwOld', '旧口令', '输入当前登录口令', 'current-password')}
      ${field('pwNew', '新口令', '6 - 20 位新口令', 'new-password')}
      ${field('pwNew2', '确认新口令', '再次输入新口令', 'new-password')}
      <p class="hint">修改后立即生效，其他设备需要重新登录。</p>`,
    className: 'pass-dialog',
    okText: '保存并生效',
    validate: () => objection(typedIn('pwOld'), typedIn('pwNew'), typedIn('pwNew2')),
    onOk: () => save(typedIn('pwOld'), typedIn('pwNew')),
    otherwise: '修改失败，请稍后重试',
    refuses: { pwNew: /新[口密]/, pwOld: /[口密]/ },
    typing: true,
  });
}

function field(id: string, label: string, placeholder: string, autocomplete: string): Markup {
  return html`
    <label class="field">
      <span class="field-label">${label}</span>
      <input id="${id}" class="input" type="password" maxlength="${MAX_PASS}" autocomplete="${autocomplete}"
        autocapitalize="off" spellcheck="false" placeholder="${placeholder}">
    </label>
    ${objectionPlace()}`;
}

function objection(old: string, next: string, again: string): Objection | undefined {
  if (!old) return { field: 'pwOld', words: '请输入旧口令' };
  if (!canBePassword(next)) return { field: 'pwNew', words: '新口令需为 6 - 20 位' };
  if (next === old) return { field: 'pwNew', words: '新口令不能与旧口令相同' };
  return next === again ? undefined : { field: 'pwNew2', words: '两次输入的新口令不一致' };
}

/** Perhaps only the answer was lost. This phone's session has then ended with the old password. */
async function hasChanged(): Promise<boolean> {
  await refreshSelf(true);
  if (!isAtSignIn()) return false;
  ui.authNotice = '新口令已经生效，请用新口令重新登录';
  render();
  return true;
}

async function save(old: string, next: string): Promise<void> {
  const { token } = API;
  try {
    await API.changePass(old, next);
  } catch (error) {
    if (isAnswer(error) || !(await hasChanged())) throw error;
    return;
  }
  toast('登录口令已更新，立即生效');
  if (API.token === token) return;
  // The event stream and the push service still hold the token that has ended with the password.
  API.listen();
  API.syncPush();
}
