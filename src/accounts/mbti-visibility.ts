import { API } from '../core/api';
import { readKey, removeKey, writeKey } from '../core/base/storage';
import { Store } from '../core/document/store';
import { sameAccount } from '../core/server/connection';
import { isMbtiShown, MBTI_SHOWN } from '../profiles/personality';
import { toast } from '../shell/frame/toast';
import { render } from '../shell/page/render';

/** The uid of the account whose choice the server has not heard of yet. */
const UNSENT = 'qnl.sv.mbtiUnsent';

const TRY_AGAIN = 60_000;

export function toggleMbti(): void {
  const isShown = !isMbtiShown();
  writeKey(MBTI_SHOWN, isShown ? '1' : '0');
  if (API.isRemote()) void tellServer();
  toast(isShown ? '已在主页展示 MBTI，其他人也能看到' : '已隐藏主页 MBTI 展示');
  render();
}

async function tellServer(): Promise<void> {
  writeKey(UNSENT, Store.get().me.uid ?? '');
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
  // An earlier request has told it already, or another account has signed in.
  if (readKey(UNSENT) !== (Store.get().me.uid ?? '')) return true;
  const isMine = sameAccount();
  try {
    const show = isMbtiShown();
    await API.req('/api/mbti/show', { method: 'POST', body: { show }, silent: true });
    // By now it may be the choice of somebody else that has not been sent.
    if (isMine() && isMbtiShown() === show) removeKey(UNSENT);
    return true;
  } catch {
    resendMbtiLater();
    return false;
  }
}

/** Others must not go on seeing what the member has hidden, so this also outlives a restart. */
export function resendMbtiLater(): void {
  if (!readKey(UNSENT)) return;
  clearTimeout(retry);
  retry = window.setTimeout(() => {
    if (API.isRemote() && readKey(UNSENT) === Store.get().me.uid) void send();
    else resendMbtiLater();
  }, TRY_AGAIN);
}
