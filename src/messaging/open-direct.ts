import { API } from '../core/api';
import { blankChat, blankMessage } from '../core/base/blank';
import { sameUid } from '../core/base/identity';
import { flag, number, record, text } from '../core/base/read';
import { mergeChatMessages } from '../core/document/merge-messages';
import { Store } from '../core/document/store';
import type { Chat, User } from '../core/records';
import { isMuted } from '../core/rules/standing';
import { sameAccount } from '../core/server/connection';
import { toast, toastError } from '../shell/frame/toast';
import { isFollower, isFollowing, isMutual } from '../shell/members/follow-state';
import { showMinorPeerNotice } from '../shell/news/peer-notice';
import { checkUpdate } from '../shell/news/update';
import { go, switchTab } from '../shell/page/navigate';
import { keepPage, render } from '../shell/page/render';
import { ui } from '../shell/state/ui';
import { isOpenChat } from '../shell/state/where';
import { remotePull } from '../shell/sync/pull';
import { chatsChanged } from '../shell/sync/pull-chats';
import { renameChatDraft } from './chat-draft';
import { openHistory } from './history';
import { syncActiveChat } from './notify';
import { openChat } from './open-chat';
import { beginOpening, endOpening, isOpening, isTemporary, temporaryId } from './temporary-chat';
import { askForPeer } from './watch-lock';

/** Opens the private chat with a member; there may be none yet. */
export function openDirectChat(uid: string | null): void {
  if (!uid) return;
  if (uid === Store.get().me.uid) {
    toast('不能给自己发私信');
    return;
  }
  const peer = Store.user(uid);
  if (peer.banned || isMuted(peer)) {
    explainBlocked(uid);
    // The next tap knows better.
    if (API.isRemote()) void askForPeer(uid);
    return;
  }
  if (!API.isRemote()) {
    openChat(Store.ensureDirect(uid).id);
    return;
  }
  const known = Store.get().chats.find(
    (chat) => chat.type === 'direct' && sameUid(chat.peer, uid) && !chat.deleted,
  );
  // One whose opening an earlier run of the app did not finish leads nowhere.
  if (known && (!isTemporary(known.id) || isOpening(known.id))) {
    openChat(known.id);
    return;
  }
  const chat = temporaryChat(uid, peer);
  const stored = Store.get();
  stored.chats = [chat, ...stored.chats.filter((one) => one.id !== chat.id)];
  Store.save();
  go('chat', { chatId: chat.id });
  showMinorPeerNotice(chat);
  toast('正在打开会话…');
  void askServer(chat);
}

export function explainBlocked(uid: string | null): void {
  const peer = Store.user(uid);
  if (peer.banned) toast('对方账号已被封禁，无法发送私信');
  else if (isMuted(peer)) toast('对方账号已被禁言，暂时无法接收私信');
  else toast('对方账号暂时无法接收私信');
}

function temporaryChat(uid: string, peer: User): Chat {
  const relation = relationTo(uid);
  const now = Date.now();
  return {
    ...blankChat(),
    id: temporaryId(uid),
    name: peer.name ?? '用户',
    peer: uid,
    peerAvatar: peer.avatar ?? 0,
    peerPhoto: peer.photo ?? '',
    peerCode: peer.code ?? '',
    peerV: Boolean(peer.v),
    peerMinor: Boolean(peer.minorMode || peer.minor),
    peerMinorForced: Boolean(peer.minorForced),
    mutual: relation === 'friends',
    dmLimit: relation === 'friends' ? -1 : 1,
    updatedAt: now,
    messages: [{ ...blankMessage(), uid: 'sys', name: '系统', text: GREETINGS[relation], ts: now }],
  };
}

type Relation = 'friends' | 'followsMe' | 'followed' | 'none';

const GREETINGS: Readonly<Record<Relation, string>> = {
  friends: '你们已经互相关注，可以开始聊天了',
  followsMe: '对方关注了你，回关后即可自由聊天；你也可以先回复一条消息',
  followed: '你关注了对方，可以先发送一条消息；互相关注后可自由聊天',
  none: '你们还没有互相关注，本会话仅可发送 1 条消息',
};

function relationTo(uid: string): Relation {
  if (isMutual(uid)) return 'friends';
  if (isFollower(uid)) return 'followsMe';
  return isFollowing(uid) ? 'followed' : 'none';
}

async function askServer(chat: Chat): Promise<void> {
  const isMine = sameAccount();
  beginOpening(chat);
  let reply: unknown;
  try {
    reply = await API.openDm(chat.peer);
  } catch (error) {
    if (isMine()) giveUp(chat, error);
    return;
  }
  if (!isMine()) return;
  const { chatId, mutual, dmLimit } = record(reply);
  const id = text(chatId);
  if (!id) {
    endOpening(chat.id);
    toast('无法打开会话');
    return;
  }
  settle(chat, { id, mutual: flag(mutual), dmLimit: number(dmLimit, 1) });
  await Promise.all([openHistory(id), remotePull()]);
  if (ui.view === 'chat') render();
  setTimeout(() => checkUpdate({ force: true }), 400);
}

/** The chat goes on under the server's id, with whatever the member has typed or sent meanwhile. */
function settle(temporary: Chat, named: Pick<Chat, 'id' | 'mutual' | 'dmLimit'>): void {
  const stored = Store.get();
  const from = temporary.id;
  // There is one already when the member had taken the chat off the list.
  const known = stored.chats.find((chat) => chat.id === named.id);
  const own = temporary.messages.filter((message) => message.uid === 'me');
  if (known) known.messages = mergeChatMessages(known.messages, own);
  const chat = Object.assign(known ?? temporary, named, { deleted: false });
  stored.chats = [chat, ...stored.chats.filter((one) => one !== chat && one.id !== from)];
  chatsChanged();
  Store.save();

  endOpening(from, named.id);
  renameChatDraft(from, named.id);
  keepPage(() => {
    for (const place of [ui, ...ui.stack]) if (place.chatId === from) place.chatId = named.id;
  });
  syncActiveChat();
  if (isOpenChat(chat)) render();
}

function giveUp(temporary: Chat, error: unknown): void {
  const stored = Store.get();
  stored.chats = stored.chats.filter((chat) => chat.id !== temporary.id);
  Store.save();
  endOpening(temporary.id);
  toastError(error, '无法打开会话');
  if (isOpenChat(temporary)) switchTab('messages');
}
