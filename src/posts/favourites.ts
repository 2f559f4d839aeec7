import { API } from '../core/api';
import { Store } from '../core/document/store';
import type { Post } from '../core/records';
import { toast } from '../shell/frame/toast';
import { go } from '../shell/page/navigate';
import { once } from '../shell/page/once';
import { render } from '../shell/page/render';
import { findOlderPosts } from '../shell/sync/fetch-post';

/** Favourites stay on this phone, the newest first. */
export function toggleFav(postId: string): void {
  const { me } = Store.get();
  const favourites = me.favs ?? [];
  const isFavourite = favourites.includes(postId);
  me.favs = isFavourite ? favourites.filter((id) => id !== postId) : [postId, ...favourites];
  Store.save();
  render();
  toast(isFavourite ? '已取消收藏' : '已收藏，可在「我的收藏」查看');
}

/** In the order of the feed, then what has slid off its first page since. */
export function favouritePosts(): Post[] {
  const { me, posts } = Store.get();
  const favourites = new Set(me.favs);
  const newest = posts.filter((post) => favourites.delete(post.id));
  const older = [...favourites].flatMap((id) => Store.findPost(id) ?? []);
  return [...newest, ...older.sort((a, b) => b.ts - a.ts)];
}

/** Some did not come. That is not to say that there are none. */
let isIncomplete = false;

export function areFavouritesIncomplete(): boolean {
  return isIncomplete;
}

/** Only their ids are kept, so those that this phone has not shown since its start are looked for. */
export const findFavourites = once(async () => {
  const missing = Store.get().me.favs?.filter((id) => !Store.findPost(id)) ?? [];
  isIncomplete = API.isRemote() && missing.length > 0;
  if (!isIncomplete) return;
  await findOlderPosts(missing);
  isIncomplete = false;
}, '加载帖子失败，请稍后重试');

export function openFavourites(): void {
  go('favorites');
  void findFavourites();
}
