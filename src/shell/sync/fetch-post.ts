import { API } from '../../core/api';
import { listOf } from '../../core/base/read';
import { feedEnd } from '../../core/document/merge-posts';
import { Store } from '../../core/document/store';
import { readPost } from '../../core/readers/read-post';
import { sameAccount } from '../../core/server/connection';
import { takePosts } from '../members/take-posts';
import { feedNow } from './newest-posts';
import { remotePull } from './pull';

const PULLS = 2;
const PAGE = 60;
const PAGES = 10;

/**
 * Gets a post that was linked to. It may be newer than what this phone has stored, or so old that no feed
 * has reached it yet. Whether there is one; fails when that cannot be asked.
 */
export async function fetchPost(id: string): Promise<boolean> {
  if (!API.isRemote()) return false;
  for (let pulls = 0; pulls < PULLS; pulls++) {
    await remotePull().catch(() => {});
    if (Store.findPost(id)) return true;
  }
  await findOlderPosts([id]);
  return Store.findPost(id) !== null;
}

/** Looks below the feed for posts of which only the ids are known, and remembers those that it finds. */
export async function findOlderPosts(ids: Iterable<string>): Promise<void> {
  const missing = new Set(ids);
  const isMine = sameAccount();
  let before = feedEnd(feedNow());
  for (let page = 0; page < PAGES && missing.size; page++) {
    const older = listOf(await API.posts({ silent: true, before, limit: PAGE }), readPost);
    // The next account sees them with likes of its own.
    if (!isMine()) return;
    takePosts(older.filter((post) => missing.delete(post.id)));
    const end = older.at(-1)?.ts ?? 0;
    if (!end || end === before) return;
    before = end;
  }
}
