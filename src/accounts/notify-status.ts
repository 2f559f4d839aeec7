import { ask, inShell, offers, tell } from '../core/base/native';
import { isRecord, parseJson } from '../core/base/read';
import { renderQuietly } from '../shell/page/render';
import { type NotifyPermission, type Ui, ui } from '../shell/state/ui';

/** Whether the phone lets the app notify; "na" where nobody has to ask. */
export function readPerm(): NotifyPermission {
  const allowed = ask('hasNotifyPermission');
  if (allowed === undefined) return 'na';
  return allowed ? 'granted' : 'denied';
}

/** The phone puts its question over the app and tells nobody the answer. */
const ANSWERED_BY = 800;

export function requestNotifyPermission(): NotifyPermission {
  const permission = readPerm();
  if (permission !== 'denied') return permission;
  tell('requestNotifyPermission');
  setTimeout(() => {
    ui.perm = readPerm();
    refreshNotifyDiag();
    renderQuietly();
  }, ANSWERED_BY);
  return 'pending';
}

/** What the shell's background service says of itself: `permission`, `service` and `token`. */
export function refreshNotifyDiag(): NonNullable<Ui['notifyDiag']> | null {
  if (!offers('notifyDiag')) return null;
  const answer = ask('notifyDiag');
  const diagnosis = answer === undefined ? null : parseJson(answer || '{}');
  ui.notifyDiag = isRecord(diagnosis) ? diagnosis : null;
  return ui.notifyDiag;
}

/** The service needs a moment to start or stop after it was told for whom to listen. */
const SETTLED = 1200;

export function refreshNotifyDiagSoon(): void {
  setTimeout(() => {
    refreshNotifyDiag();
    renderQuietly();
  }, SETTLED);
}

export function notifyPermText(): string {
  switch (ui.perm) {
    case 'granted':
      return '已开启';
    case 'pending':
      return '等待系统授权…';
    case 'denied':
      return '未开启，点击前往开启';
    default:
      return inShell() ? '未授权，点击申请' : '浏览器预览不申请系统权限';
  }
}

export function notifyDiagText(): string {
  if (!inShell()) return '浏览器预览不启用后台服务';
  const { notifyDiag } = ui;
  if (!notifyDiag) return '尚未自检，点一下检查';
  return [
    notifyDiag.permission ? '通知权限已开' : '通知权限未开',
    notifyDiag.service ? '后台服务运行中' : '后台服务未运行',
    ...(notifyDiag.token ? [] : ['登录令牌未交给服务']),
  ].join(' · ');
}
