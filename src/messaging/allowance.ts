import { API } from '../core/api';
import { G } from '../core/base/app';
import { Store } from '../core/document/store';
import { html } from '../core/markup/html';
import type { Chat } from '../core/records';
import { openDialog } from '../shell/frame/dialog';
import { BLOCKED, isBlockedPeer, isFollower, isFollowing } from '../shell/members/follow-state';
import { ui } from '../shell/state/ui';

/**
 * Friends write to each other freely. Until two members follow each other, each of them may send one
 * message; what the other one writes does not count.
 */
export interface Allowance {
  /** Whether the rule is shown above the chat. */
  show: boolean;
  /** Whether a message may be sent. */
  ok: boolean;
  text?: string;
}

export function dmState(chat: Chat): Allowance {
  if (isWithBlocked(chat)) return { show: true, ok: false, text: BLOCKED };
  if (!isPrivate(chat) || isFree(chat)) return { show: false, ok: true };
  const isSpent = API.isRemote() ? chat.dmLimit === 0 : !Store.msgQuota(chat.peer).ok;
  if (isSpent) {
    const text = isFollower(chat.peer)
      ? '你已经回复过 1 条消息，回关对方后即可继续发送。'
      : '你已发送过 1 条消息，对方尚未关注你，暂时无法继续发送。';
    return { show: true, ok: false, text };
  }
  const text = isFollower(chat.peer)
    ? '对方关注了你，你可以先回复 1 条消息；回关对方后即可自由聊天。'
    : '你们尚未互相关注，本会话仅可发送 1 条消息；对方关注你之后即可正常沟通。';
  return { show: true, ok: true, text };
}

/** A chat with another member, not with the official team. */
export function isPrivate(chat: Chat): boolean {
  return chat.type === 'direct' && chat.peer !== '' && !chat.official;
}

/** Whoever is blocked is not written to either. */
export function isWithBlocked(chat: Chat): boolean {
  return isPrivate(chat) && isBlockedPeer(chat.peer);
}

/** A server that does not say whether the two are friends sets no limit. */
function isFree(chat: Chat): boolean {
  return API.isRemote() ? chat.mutual !== false : Store.isMutual(chat.peer);
}

/** Takes the one message to a member who is no friend. */
export function spendAllowance(chat: Chat): void {
  if (!isPrivate(chat) || isFree(chat)) return;
  if (API.isRemote()) chat.dmLimit = 0;
  else Store.useStrangerQuota(chat.peer);
}

export function dmRuleDialog(): void {
  openDialog({
    title: '私信规则',
    desc: html`互相关注之后可以自由私信。<br><br>未互关时，每位用户各自可以发送 <b>1 条</b>消息；对方发来的消息不占用你的额度。<br>当前你已经发送过 1 条，回关对方后即可继续发送。`,
    okText: '知道了',
    cancelText: '去关注',
    onCancel() {
      const uid = ui.view === 'userProfile' ? ui.profileUid : null;
      // The same action would end a follow that is there already.
      if (uid && !isFollowing(uid)) G.handleAction?.('do-follow', uid);
    },
  });
}
