import { API } from '../../core/api';
import { sameUid } from '../../core/base/identity';
import { readKey, writeKey } from '../../core/base/storage';
import type { StoredKey } from '../../core/base/stored-keys';
import { Store } from '../../core/document/store';
import type { Author, Comment, Post, StoredDocument } from '../../core/records';

const SNAPSHOT = [
  'name',
  'avatar',
  'photo',
  'lv',
  'levelName',
  'levelColor',
  'levelBg',
  'nameColor',
] as const satisfies (keyof Author)[];

/**
 * Posts and comments keep a copy of their author. After the member has changed name or face this
 * brings the own copies up to date, also in the comments under others' posts. The caller saves.
 */
export function syncIdentitySnapshots({ me }: StoredDocument): void {
  if (!me.name) return;
  const own: Author = {};
  for (const field of SNAPSHOT) {
    if (me[field] !== undefined) Object.assign(own, { [field]: me[field] });
  }
  for (const written of signedBy('me')) {
    for (const field of SNAPSHOT) Reflect.deleteProperty(written, field);
    Object.assign(written, own);
  }
}

/**
 * The posts and comments that show who wrote them. An anonymous post keeps its mask, also in what its author says
 * below it.
 */
export function signedBy(uid: string): (Post | Comment)[] {
  return [...Store.allPosts()]
    .filter((post) => !post.anon || !sameUid(post.realUid || post.uid, uid))
    .flatMap((post) => [post, ...post.comments])
    .filter((written) => sameUid(written.uid, uid));
}

/**
 * Old versions stored every account's own posts under the uid "me". The next pull brings the
 * account's real ones back.
 */
export function purgeLegacySelfPosts(): void {
  const stored = Store.get();
  const { uid } = stored.me;
  const key: StoredKey = `qnl.postsUidFix.${uid}`;
  if (!API.isRemote() || !uid || readKey(key) !== null) return;
  const posts = stored.posts.filter((post) => post.uid !== 'me');
  if (posts.length < stored.posts.length) {
    stored.posts = posts;
    Store.save();
  }
  writeKey(key, '1');
}
