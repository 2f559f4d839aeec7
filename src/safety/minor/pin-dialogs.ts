/*
 * Opens the dialogs with which a guardian switches the mode on, leaves it or changes its PIN. Each
 * checks the typed digits first; with a remote server, leaving and changing then wait for its
 * agreement before `decide` writes the record, while switching on is written at once. Where the
 * platform forces the mode, leaving ends in a notice instead of a dialog.
 */
import { API } from '../../core/api';
import { Store } from '../../core/document/store';
import { html } from '../../core/markup/html';
import { refusalOf } from '../../core/server/request';
import { type Objection, openDialog } from '../../shell/frame/dialog';
import { toast } from '../../shell/frame/toast';
import { countOnce } from '../../shell/page/deed';
import { forcedNotice } from './appeal';
import { isKnownWrong, isPin, pinField, typedPin } from './pin';
import { digest, protection } from './record';
import { decide, enable, hasAgreed } from './sync';

const NO_ANSWER = '网络异常，请检查网络后重试';

export function toggle(): void {
  const { on, forced } = protection.get();
  if (on || forced) exit();
  else askToEnable();
}

function askToEnable(): void {
  openDialog({
    title: '开启未成年人模式',
    html: html`
      <p class="dialog-desc">请由监护人操作。开启后，自愿支持、AI 聊天、一起听上传与发言、QQ 群外链等入口将关闭，社区与芷日计划保留。</p>
      ${pinField('minorPin', '监护人保护密码 · 6 位数字', '设置 6 位数字密码')}
      ${pinField('minorPinAgain', '再次输入保护密码', '再次输入')}
      <p class="hint">保护密码由监护人保管，退出模式或修改设置时必须验证。${!Store.get().me.securityEmail && '忘记密码时，要靠安全邮箱重置。账号还没有绑定，开启后也不能再绑定，建议先到安全中心绑定。'}</p>`,
    className: 'pass-dialog',
    typing: true,
    okText: '开启未成年人模式',
    validate: () => newPinObjection(typedPin('minorPin'), typedPin('minorPinAgain')),
    onOk() {
      // Not awaited: `enable` writes the record before it asks the server, so the mode already
      // holds when the toast appears.
      void enable(typedPin('minorPin'));
      toast('未成年人模式已开启：自愿支持、AI 聊天、点歌上传与外部群入口已关闭');
    },
  });
}

function newPinObjection(pin: string, again: string): Objection | undefined {
  if (!isPin(pin)) return { field: 'minorPin', words: '保护密码需为 6 位数字' };
  return again === pin ? undefined : { field: 'minorPinAgain', words: '两次输入的密码不一致' };
}

export function exit(): void {
  // Decided here and not in `toggle`, because `exit` can also be called directly.
  if (protection.get().forced) {
    forcedNotice();
    return;
  }
  openDialog({
    title: '退出未成年人模式',
    html: html`
      <p class="dialog-desc">退出前必须由监护人验证保护密码。退出后受限入口将恢复。</p>
      ${pinField('minorPin', '监护人保护密码', '输入 6 位保护密码')}`,
    className: 'pass-dialog',
    typing: true,
    okText: '验证并退出',
    validate: () =>
      pinObjection('minorPin', { malformed: '请输入 6 位保护密码', wrong: '保护密码不正确' }),
    onOk: () => leave(typedPin('minorPin')),
    otherwise: NO_ANSWER,
    refuses: { minorPin: /密码/ },
  });
}

/**
 * The form comes first, so 12345 is not compared at all. A well-formed PIN is called wrong just
 * when this phone can judge it; otherwise it passes here and is left to `onOk`.
 */
function pinObjection(
  field: string,
  words: { malformed: string; wrong: string },
): Objection | undefined {
  const pin = typedPin(field);
  if (!isPin(pin)) return { field, words: words.malformed };
  return isKnownWrong(pin) ? { field, words: words.wrong } : undefined;
}

async function leave(pin: string): Promise<void> {
  // A refusal throws and leaves the mode on; false means that the account has changed meanwhile,
  // so nothing may be written. The last argument recognises a lost yes by the state being off.
  if (API.isRemote() && !(await hasAgreed('disable', { pwd: pin }, ({ on }) => !on))) return;
  decide({ on: false, pwd: '', hasPwd: false });
  toast('已退出未成年人模式');
}

export function changePin(): void {
  openDialog({
    title: '更换保护密码',
    html: html`
      <p class="dialog-desc">需要先验证原保护密码，再设置新的 6 位数字密码。</p>
      ${pinField('minorPin', '原保护密码', '原密码')}
      ${pinField('minorPinNew', '新保护密码', '新的 6 位数字')}`,
    className: 'pass-dialog',
    typing: true,
    okText: '保存新密码',
    validate: changeObjection,
    onOk: () => savePin(typedPin('minorPin'), typedPin('minorPinNew')),
    otherwise: NO_ANSWER,
    refuses: { minorPinNew: /新/, minorPin: /密码/ },
  });
}

function changeObjection(): Objection | undefined {
  // Worked out first but returned last: with an old PIN known to be wrong and an empty new one,
  // the guardian first reads that the new one is missing.
  const old = pinObjection('minorPin', {
    malformed: '请输入 6 位原保护密码',
    wrong: '原保护密码不正确',
  });
  // What is missing is said before what is wrong.
  if (isPin(typedPin('minorPin')) && !isPin(typedPin('minorPinNew'))) {
    return { field: 'minorPinNew', words: '新保护密码需为 6 位数字' };
  }
  return old;
}

async function savePin(old: string, next: string): Promise<void> {
  if (API.isRemote() && !(await replacePin(old, next))) return;
  // `on` and `since` are not named, so they stay as they are.
  decide({ pwd: digest(next), hasPwd: true });
  toast('保护密码已更新');
}

/**
 * A guardian who was told of a failure would go on with the old PIN, and be locked out when only the answer was
 * lost. The new one holds already if the server lets it take its own place.
 */
function replacePin(old: string, next: string): Promise<boolean> {
  // No `isDone` is given, since the state does not tell which PIN holds: a lost answer throws as
  // long as the account is the same.
  const replace = (oldPwd: string) => hasAgreed('pwd', { oldPwd, newPwd: next });
  return countOnce({
    name: 'minor pin',
    send: () => replace(old),
    // Sends the new PIN as old and new alike. A refusal with a status becomes null, which is no
    // yes; any other failure is thrown on, as it tells nothing about the PIN.
    look: () =>
      replace(next).catch((error: unknown) => {
        if (!refusalOf(error).status) throw error;
        return null;
      }),
    unsure: '不确定保护密码是否已经更新，请稍后再试',
  });
}
