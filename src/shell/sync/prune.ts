import { Store } from '../../core/document/store';

/** Takes out what points at the account itself: nobody chats with or follows themselves. */
export function pruneLocal(): void {
  const stored = Store.get();
  const { me } = stored;
  if (!me.uid) return;
  const others = (uids: readonly string[]) => uids.filter((uid) => uid && uid !== me.uid);
  stored.chats = stored.chats.filter(
    (chat) => chat.type !== 'direct' || chat.official || (chat.peer && chat.peer !== me.uid),
  );
  stored.friends = others(stored.friends);
  stored.following = others(stored.following);
  stored.followers = others(stored.followers);
  if (me.following) me.following = others(me.following);
  if (me.followers) me.followers = others(me.followers);
  Store.save();
}
