import { API } from '../core/api';
import { parseJson, record, text } from '../core/read';
import { readKey, removeKey, writeKey } from '../core/storage';
import { Store } from '../core/store';
import { render } from '../shell/render';
import { toast } from '../shell/toast';

/** The first two belong to the personality test as well. */
const RESULT = 'qnl.sv.mbti';
const SHOWN = 'qnl.sv.mbtiShow';
/** The uid of the account whose choice the server has not heard of yet. */
const UNSENT = 'qnl.sv.mbtiUnsent';

const TRY_AGAIN = 60_000;

/** The member's type as the test found it on this phone; "" without a result. */
export function mbtiType(): string {
  return text(record(parseJson(readKey(RESULT) ?? '')).type);
}

export function isMbtiShown(): boolean {
  return readKey(SHOWN) !== '0';
}

export function toggleMbti(): void {
  const isShown = !isMbtiShown();
  writeKey(SHOWN, isShown ? '1' : '0');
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

async function send(): Promise<boolean> {
  clearTimeout(retry);
  try {
    const body = { show: isMbtiShown() };
    await API.req('/api/mbti/show', { method: 'POST', body, silent: true });
    removeKey(UNSENT);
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
