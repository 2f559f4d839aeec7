import { API } from '../core/api';
import { offers, tell } from '../core/base/native';
import { flag } from '../core/base/read';
import { WEB } from '../core/base/settings';
import { Store } from '../core/document/store';
import { html } from '../core/markup/html';
import { openDialog } from '../shell/frame/dialog';
import { toast } from '../shell/frame/toast';
import { render, renderQuietly } from '../shell/page/render';
import { type NotifyPermission, ui } from '../shell/state/ui';
import { readPerm, refreshNotifyDiag, refreshNotifyDiagSoon } from './notify-status';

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

export function toggleNotify(): void {
  const { settings } = Store.get();
  settings.notify = !settings.notify;
  Store.save();
  if (settings.notify) API.syncPush();
  // Without a token the service stops, and with it the notice that always stands there.
  else tell('bindPush', '', API.base || WEB);
  refreshNotifyDiagSoon();
  render();
  toast(settings.notify ? '已开启通知' : '已关闭通知，后台常驻通知也已停止');
}

/** The phone's own question comes first. After a no only the phone's settings can help. */
let hasAsked = false;

export function askForPermission(): void {
  if (hasAsked && readPerm() === 'denied') {
    offerPhoneSettings();
    return;
  }
  hasAsked = true;
  ui.perm = requestNotifyPermission();
  if (ui.perm === 'granted') toast('已开启系统通知');
  if (ui.perm === 'na') toast('当前环境无需单独授权');
  render();
}

function offerPhoneSettings(): void {
  openDialog({
    title: '需要通知权限',
    desc: '请在系统设置里允许「岚汐」发送通知，并确认「岚汐消息」频道没有被关闭，否则新消息、邮箱提醒不会弹出。',
    okText: '去设置',
    cancelText: '稍后',
    onOk: () => void tell('openNotifySettings'),
  });
}

export function checkNotices(): void {
  const diagnosis = refreshNotifyDiag();
  const [permission, service, token] = ['permission', 'service', 'token'].map((name) =>
    flag(diagnosis?.[name]),
  );
  openDialog({
    title: '后台通知自检',
    html: html`
      <ul class="self-check">
        <li>通知权限：${permission ? '已开启' : '未开启，系统会直接丢掉通知'}</li>
        <li>后台服务：${service ? '运行中' : '未运行，退到后台就收不到'}</li>
        <li>登录令牌：${token ? '已交给后台服务' : '未交给后台服务（重新登录或重开通知）'}</li>
        <li>提示音：${Store.get().settings.msgSound || 'system'}</li>
      </ul>`,
    okText: permission ? '重启后台服务' : '去开通知权限',
    cancelText: '关闭',
    onOk: permission ? restartService : leadToPermission,
  });
  render();
}

function restartService(): void {
  API.syncPush();
  refreshNotifyDiagSoon();
  setTimeout(toast, 1200, '已请求重启后台消息服务');
}

function leadToPermission(): void {
  ui.perm = requestNotifyPermission();
  render();
  // Android asks only twice; after that the member has to go to the phone's settings.
  setTimeout(() => {
    if (readPerm() === 'denied') tell('openNotifySettings');
  }, 400);
}

export function sendTestNotice(): void {
  if (!offers('testNotify')) toast('当前环境不能发送系统通知');
  else toast(tell('testNotify') ? '已发送，看看通知栏' : '发送失败，请检查通知权限');
}
