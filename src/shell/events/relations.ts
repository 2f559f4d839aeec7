import { API } from '../../core/api';
import { G } from '../../core/app';
import type { ServerEvents } from '../../core/event-stream';
import { sameUid } from '../../core/identity';
import { readUser } from '../../core/read-user';
import type { Chat, User } from '../../core/records';
import { Store } from '../../core/store';
import { remotePull } from '../pull';
import { toast } from '../toast';
import { isOpenChat, ui } from '../ui';
import { directChatsWith, updateUser } from './known-users';
import { repaintOn } from './repaint-on';

/** How many private messages may be written: any number between friends. */
const FREE = -1;
const SPENT = 0;

const NOTICES = 20;

/** Somebody follows the account, or does so no longer. */
export const onFollow: ServerEvents['onFollow'] = (sent, ts, mutual, on, text) => {
  const user = readUser(sent);
  if (!user?.uid) return;
  const { uid } = user;
  const known = updateUser(uid, user);
  if (sameUid(uid, 'me')) return;
  if (!on) {
    unfollowed(uid, known);
    return;
  }

  const name = user.name || '有人';
  const notice = text || `${name} 关注了你`;
  ui.followers = [uid, ...without(ui.followers, uid)];
  if (mutual) befriend(uid);
  keepLists();
  const { me } = Store.get();
  me.followNotices = [
    ...(me.followNotices ?? []).filter((one) => !sameUid(one.uid, uid)),
    { uid, name, avatar: user.avatar ?? 0, photo: user.photo ?? '', ts: ts || Date.now() },
  ].slice(-NOTICES);
  const chat = directChatsWith(uid)[0];
  if (mutual && chat) allow(chat, true);
  // They follow the account, which says nothing of the other way round.
  updateUser(uid, { follow: mutual || Boolean(known.follow), followsMe: true, mutual });
  Store.save();

  repaintRelations(chat);
  G.nativeNotify?.('岚汐 · 新关注', `${notice}，可在「关注与好友」里查看`);
  if (!document.hidden && !(ui.view === 'chat' && ui.chatId)) toast(notice);
  if (mutual) void fetchNewChats();
};

function unfollowed(uid: string, known: User): void {
  ui.followers = without(ui.followers, uid);
  ui.mutual = without(ui.mutual, uid);
  ui.mutualCount = ui.mutual.length;
  keepLists();
  const chat = directChatsWith(uid)[0];
  if (chat) allow(chat, false);
  updateUser(uid, { follow: Boolean(known.follow), followsMe: false, mutual: false });
  Store.save();
  repaintRelations(chat);
}

/** Both follow each other now. */
export const onFriend: ServerEvents['onFriend'] = (sent) => {
  const user = readUser(sent);
  if (!user?.uid) return;
  const { uid } = user;
  updateUser(uid, { ...user, follow: true, followsMe: true, mutual: true });
  if (sameUid(uid, 'me')) return;
  befriend(uid);
  keepLists();
  for (const chat of directChatsWith(uid)) allow(chat, true);
  Store.save();

  repaintOn('chat', 'messages', 'friends', 'userProfile');
  const name = user.name || '对方';
  if (document.hidden) {
    G.nativeNotify?.('岚汐 · 互相关注', `${name} 和你已互相关注，可以自由聊天了`);
  } else {
    toast(`${name} 和你已互相关注`);
  }
};

function befriend(uid: string): void {
  ui.mutual = withUid(ui.mutual, uid);
  ui.mutualCount = ui.mutual.length;
  ui.following = withUid(ui.following, uid);
}

function withUid(uids: readonly string[] | null | undefined, uid: string): string[] {
  const known = uids ?? [];
  return known.some((one) => sameUid(one, uid)) ? [...known] : [...known, uid];
}

function without(uids: readonly string[] | null | undefined, uid: string): string[] {
  return (uids ?? []).filter((one) => !sameUid(one, uid));
}

/** The stored copies serve the next start. */
function keepLists(): void {
  const stored = Store.get();
  if (ui.followers) stored.followers = [...ui.followers];
  if (ui.following) stored.following = [...ui.following];
  if (ui.mutual) stored.friends = [...ui.mutual];
}

function allow(chat: Chat, friends: boolean): void {
  chat.mutual = friends;
  chat.dmLimit = friends ? FREE : SPENT;
}

function repaintRelations(chat: Chat | undefined): void {
  const views = ['following', 'friends', 'messages', 'userProfile'] as const;
  repaintOn(...views, ...(chat && isOpenChat(chat) ? (['chat'] as const) : []));
}

/** New friends get a chat from the server. */
async function fetchNewChats(): Promise<void> {
  try {
    await remotePull({ chats: await API.chats(true, { silent: true }) });
  } catch {
    // The chat poll brings them too.
  }
}
