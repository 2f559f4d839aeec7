import { localTime } from '../core/base/time';
import { Store } from '../core/document/store';
import type { IconName } from '../core/markup/icons';
import type { Chat, Me, User } from '../core/records';
import { pauseOf } from '../core/rules/standing';
import { dmState, isPrivate } from './allowance';

/** A line above the messages that says what does not work in this chat, and why. */
export interface Warning {
  text: string;
  /** Nothing can be sent while it stands. */
  blocks: boolean;
  icon: IconName;
}

/** Below this score members may only look. */
const LOWEST_SCORE = 50;

/** What holds the account itself back. */
export function ownWarning(me: Me): Warning | null {
  if (isNow(me.muteUntil)) {
    return block(`您已被禁言，无法发送信息。禁言结束时间：${when(me.muteUntil)}`);
  }
  if (me.banned) {
    return block('你的账号已被封禁，无法发送信息。如需申诉，请进入安全中心提交处罚申诉。');
  }
  const pause = pauseOf(me, 'message');
  if (pause) return block(pause);
  if ((me.security?.score ?? me.securityScore ?? 100) < LOWEST_SCORE) {
    return block(
      '你的安全分低于 50 分，暂不能发送私信。请在安全中心查看扣分原因并申诉或恢复安全分。',
    );
  }
  return null;
}

/** What holds the other side of a private chat back. */
export function peerWarning(chat: Chat): Warning | null {
  if (!isPrivate(chat)) return null;
  const peer = peerOf(chat);
  if (peer.banned) return block('对方账号已被封禁，暂时无法接收私信。');
  if (isNow(peer.muteUntil)) {
    return block(`对方目前处于禁言状态（至 ${when(peer.muteUntil)}），暂时无法回复。`);
  }
  if (isNow(peer.postBlockUntil)) {
    return note(`对方账号已被限制发帖（至 ${when(peer.postBlockUntil)}），私信仍可正常发送。`);
  }
  if (isNow(peer.msgBlockUntil)) {
    return note(`对方账号已被限制发送消息（至 ${when(peer.msgBlockUntil)}），暂时无法回复。`);
  }
  return null;
}

/** What the empty field says, and whether it can be written in. */
export interface ComposerState {
  canInput: boolean;
  placeholder: string;
}

export function composerState(chat: Chat): ComposerState {
  const reason = lockOf(chat);
  return { canInput: !reason, placeholder: reason || '说点什么…' };
}

/** Why nothing can be written here; empty when something can. */
function lockOf(chat: Chat): string {
  const { me } = Store.get();
  if (chat.dissolved) return '该群聊已解散';
  if (peerWarning(chat)?.blocks) {
    return peerOf(chat).banned ? '对方账号已被封禁' : '对方目前处于禁言状态';
  }
  if (me.banned) return '你已被封号，无法发送信息';
  if (isNow(me.muteUntil)) return '您已被禁言，无法发送信息';
  if (pauseOf(me, 'message')) return '账号受限，无法发送信息';
  const allowance = dmState(chat);
  if (!allowance.ok) {
    return allowance.text?.includes('回复过') ? '回关对方后可继续发送' : '对方回关后可继续发送';
  }
  return ownWarning(me) ? '安全分不足，无法发送信息' : '';
}

export function isPeerMinor(chat: Chat): boolean {
  if (!isPrivate(chat)) return false;
  const { minorMode, minor } = Store.user(chat.peer);
  return Boolean(chat.peerMinor || minorMode || minor);
}

/** The chat list and the profile may each know of a ban first. */
function peerOf(chat: Chat): User {
  const peer = Store.user(chat.peer);
  return chat.peerBanned ? { ...peer, banned: true } : peer;
}

function block(text: string): Warning {
  return { text, blocks: true, icon: 'alert' };
}

function note(text: string): Warning {
  return { text, blocks: false, icon: 'alert' };
}

function isNow(until: number | undefined): boolean {
  return (until ?? 0) > Date.now();
}

function when(until: number | undefined): string {
  return localTime(until ?? 0);
}
