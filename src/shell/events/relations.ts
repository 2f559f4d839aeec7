import { G } from '../../core/base/app';
import { sameUid } from '../../core/base/identity';
import { Store } from '../../core/document/store';
import { readUser } from '../../core/readers/read-user';
import type { User } from '../../core/records';
import { sameAccount } from '../../core/server/connection';
import type { ServerEvents } from '../../core/server/event-stream';
import { toastQuote } from '../frame/toast';
import { updateUser } from '../members/known-users';
import { renderQuietly } from '../page/render';
import { openChatId } from '../state/where';
import { remotePull } from '../sync/pull';
import { fetchChats } from '../sync/pull-chats';
import { noteFollower, noteRelation } from '../sync/relation';

/** Somebody follows the account, or does so no longer. */
export const onFollow: ServerEvents['onFollow'] = (sent, ts, mutual, on, text) => {
  const user = readUser(sent);
  if (!user?.uid) return;
  const { uid } = user;
  updateUser(uid, user);
  if (sameUid(uid, 'me')) return;
  noteFollower(uid, on);
  // That they follow the account says nothing of the other way round.
  noteRelation(uid, on && mutual ? { follow: true, mutual } : { mutual: false });
  const notice = text || `${user.name || '有人'} 关注了你`;
  if (on) keepNotice(uid, user, ts);
  Store.save();

  // Many pages say how the two stand to each other.
  renderQuietly();
  if (!on) return;
  G.nativeNotify?.('岚汐 · 新关注', `${notice}，可在「关注与好友」里查看`);
  if (!document.hidden && !openChatId()) toastQuote(notice);
  if (mutual) void fetchNewChats();
};

const NOTICES = 20;

function keepNotice(uid: string, { name, avatar = 0, photo = '' }: User, ts: number): void {
  const { me } = Store.get();
  const others = (me.followNotices ?? []).filter((one) => !sameUid(one.uid, uid));
  const notice = { uid, name: name || '有人', avatar, photo, ts: ts || Date.now() };
  me.followNotices = [...others, notice].slice(-NOTICES);
}

/** New friends get a chat from the server. */
async function fetchNewChats(): Promise<void> {
  const isMine = sameAccount();
  try {
    const chats = await fetchChats({ silent: true });
    if (isMine()) await remotePull({ chats });
  } catch {
    // The chat poll brings the new chats, too.
  }
}

/** Both follow each other now. */
export const onFriend: ServerEvents['onFriend'] = (sent) => {
  const user = readUser(sent);
  if (!user?.uid) return;
  const { uid } = user;
  updateUser(uid, { ...user, follow: true, followsMe: true, mutual: true });
  if (sameUid(uid, 'me')) return;
  noteRelation(uid, { follow: true, mutual: true });
  Store.save();

  renderQuietly();
  const name = user.name || '对方';
  if (document.hidden) {
    G.nativeNotify?.('岚汐 · 互相关注', `${name} 和你已互相关注，可以自由聊天了`);
  } else {
    toastQuote(`${name} 和你已互相关注`);
  }
};
