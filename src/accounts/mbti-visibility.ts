import { API } from '../core/api';
import { readKey, removeKey, writeKey } from '../core/base/storage';
import { DAY, isWithin } from '../core/base/time';
import { Store } from '../core/document/store';
import { readAccount } from '../core/readers/read-account';
import { sameAccount } from '../core/server/connection';
import { isMbtiShown, MBTI_SHOWN } from '../profiles/personality-shown';
import { openDialog } from '../shell/frame/dialog';
import { toast } from '../shell/frame/toast';
import { whenFree } from '../shell/frame/when-free';
import { render } from '../shell/page/render';

/** Whose choice the server has not heard of yet, and when it was made: "u100002 1767582000000". */
const UNSENT = 'qnl.sv.mbtiUnsent';

function unsent(): { uid: string; at: number } {
  const [uid = '', at] = readKey(UNSENT)?.split(' ') ?? [];
  return { uid, at: Number(at) || 0 };
}

const TRY_AGAIN = 60_000;

export function toggleMbti(): void {
  const isShown = !isMbtiShown();
  writeKey(MBTI_SHOWN, isShown ? '1' : '0');
  if (API.isRemote()) void tellServer();
  toast(isShown ? '已在主页展示 MBTI，其他人也能看到' : '已隐藏主页 MBTI 展示');
  render();
}

async function tellServer(): Promise<void> {
  writeKey(UNSENT, `${Store.get().me.uid} ${Date.now()}`);
  if (await send()) return;
  toast('隐私设置已在本机保存，服务器同步失败，稍后会自动重试');
}

let retry = 0;

/** One request after the other: the last choice must also arrive last. */
let turn = Promise.resolve(true);

function send(): Promise<boolean> {
  clearTimeout(retry);
  turn = turn.then(sendChoice);
  return turn;
}

async function sendChoice(): Promise<boolean> {
  const { uid, at } = unsent();
  // An earlier request has told it already, or another account has signed in.
  if (uid !== Store.get().me.uid) return true;
  const isMine = sameAccount();
  const show = isMbtiShown();
  try {
    if (isWithin(DAY, at)) {
      await API.req('/api/mbti/show', { method: 'POST', body: { show }, silent: true });
      // By now it may be the choice of somebody else that has not been sent.
      if (isMine() && isMbtiShown() === show) removeKey(UNSENT);
    } else {
      const isShown = readAccount(await API.me())?.mbtiShow !== false;
      if (isMine() && unsent().at === at) askAgain(show, isShown);
    }
    return true;
  } catch {
    resendMbtiLater();
    return false;
  }
}

/** After days the member may have chosen anew on another phone. The server's word holds until they say. */
function askAgain(wanted: boolean, isShown: boolean): void {
  removeKey(UNSENT);
  if (isShown === wanted) return;
  writeKey(MBTI_SHOWN, isShown ? '1' : '0');
  render();
  const isMine = sameAccount();
  whenFree(() => {
    if (!isMine() || isMbtiShown() === wanted) return;
    openDialog({
      title: wanted ? '在主页展示 MBTI？' : '隐藏主页 MBTI？',
      desc: `之前在这台手机上选了${wanted ? '展示' : '隐藏'}，但没有同步成功，现在仍是${wanted ? '隐藏' : '展示'}。`,
      okText: wanted ? '展示' : '隐藏',
      cancelText: '不用了',
      onOk: toggleMbti,
    });
  });
}

/** Others must not go on seeing what the member has hidden, so this also outlives a restart. */
export function resendMbtiLater(): void {
  if (!readKey(UNSENT)) return;
  clearTimeout(retry);
  retry = window.setTimeout(() => {
    if (API.isRemote() && unsent().uid === Store.get().me.uid) void send();
    else resendMbtiLater();
  }, TRY_AGAIN);
}
