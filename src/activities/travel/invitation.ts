/*
 * Keeps the newest voting link in `state.invite`, where copying picks it up.
 */
import { number, text } from '../../core/base/read';
import { copyText } from '../../shell/phone/copy';
import { ask } from './ask';
import { apiPost } from './server';
import { state } from './state';

/** Makes the link that lets friends vote in their browser. */
export function loadInvite(): void {
  const send = () => apiPost('/api/travel/invite', '生成邀请失败');
  // The empty name passes the guard in `ask`, so every tap requests a link anew.
  void ask('', send, ({ url, count }) => {
    state.invite = { url: text(url), count: number(count) };
  });
}

export function copyLink(): void {
  const copied = '投票链接已复制，浏览器打开即可投票，每台设备 3 票';
  copyText(state.invite?.url, copied, {
    nothing: '没有可复制的内容',
    oldWay: copied,
    failed: '复制失败，请手动选择复制',
  });
}
