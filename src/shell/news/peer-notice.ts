import { idMap } from '../../core/base/id-map';
import { Store } from '../../core/document/store';
import { html } from '../../core/markup/html';
import type { Chat } from '../../core/records';
import { LOW_SCORE } from '../../core/rules/standing';
import { sameAccount } from '../../core/server/connection';
import { openDialog } from '../frame/dialog';
import { whenFree } from '../frame/when-free';
import { ui } from '../state/ui';
import { openChatId } from '../state/where';

/** Warns once a run when the other side of a private chat has a low security score. */
export function maybePeerLowNotice(chatId: string | null): void {
  ui.peerLowNoticed ??= idMap();
  if (!chatId || ui.peerLowNoticed[chatId]) return;
  const chat = Store.findChat(chatId);
  if (!chat?.peer || chat.official || chat.type !== 'direct') return;
  const peer = Store.user(chat.peer);
  const score = chat.peerSecurityScore ?? peer.securityScore ?? 0;
  if (chat.peerBanned || peer.banned || score <= 0 || score >= LOW_SCORE) return;
  tellSoon(ui.peerLowNoticed, chatId, chat.peer, 120, () => {
    openDialog({
      title: '安全提醒',
      desc: html`<small>对方账号安全性较差（安全分 ${score} 分），请注意保护个人信息与财产安全。涉及转账、线下见面、提供验证码等操作请谨慎判断。</small>`,
      okText: '我知道了',
      cancelText: '',
      className: 'sec-readonly-dialog',
    });
  });
}

/** Tells once a run that the other side is under minor protection. */
export function showMinorPeerNotice(chat: Chat): void {
  if (chat.type !== 'direct' || chat.official || !chat.peer) return;
  const peer = Store.user(chat.peer);
  if (!(chat.peerMinor || peer.minorMode || peer.minor)) return;
  ui.minorNoticeSeen ??= idMap();
  if (ui.minorNoticeSeen[chat.peer]) return;
  tellSoon(ui.minorNoticeSeen, chat.peer, chat.peer, 260, () => {
    openDialog({
      title: '未成年人保护提示',
      desc: '对方已开启未成年人保护，请关爱未成年人。\n\n聊天中请不要诱导、骚扰或传播不适合未成年人的内容。',
      okText: '我知道了',
      cancelText: '',
    });
  });
}

/** Once the chat stands. Both notices may apply to one member, and each is shown only once. */
function tellSoon(
  told: Record<string, true>,
  name: string,
  peer: string,
  after: number,
  show: () => void,
): void {
  const isMine = sameAccount();
  told[name] = true;
  whenFree(() => {
    if (!isMine()) return;
    // Elsewhere it would seem to speak of somebody else. The next visit tells it.
    if (Store.findChat(openChatId())?.peer === peer) show();
    else delete told[name];
  }, after);
}
