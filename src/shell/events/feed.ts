import { G } from '../../core/app';
import type { Post } from '../../core/records';
import { Store } from '../../core/store';
import { render } from '../render';
import { scrollArea } from '../scroll';
import { ui } from '../ui';

/** The community lies under the reader's eyes: only the cards that changed are written, if possible. */
export function repaintFeed(): void {
  const top = scrollArea()?.scrollTop ?? 0;
  if (!G.patchCommunityFeed?.(top)) render();
}

/** Every list that may hold a copy of a post: the feed, its older pages, and those of members. */
export function postLists(): Post[][] {
  const { posts, users, me } = Store.get();
  const lists = [posts, ui.postsOlder, ui.myPosts, me.posts];
  for (const uid in users) lists.push(users[uid]?.posts);
  return lists.filter((list) => Array.isArray(list));
}
