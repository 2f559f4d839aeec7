import { API } from '../core/api';
import { listOf } from '../core/base/read';
import { addOlderPage, FEED_PAGE, feedEnd, wholeFeed } from '../core/document/merge-posts';
import { readPost } from '../core/readers/read-post';
import type { Post } from '../core/records';
import { sameAccount } from '../core/server/connection';
import { toastError } from '../shell/frame/toast';
import { takePage } from '../shell/members/take-posts';
import { render } from '../shell/page/render';
import { ui } from '../shell/state/ui';
import { feedNow } from '../shell/sync/newest-posts';

/** What the community shows: the newest posts and the older pages, of the chosen topic. */
export function communityFeedPosts(): Post[] {
  const posts = wholeFeed(feedNow());
  const { topic } = ui;
  return topic === '全部' ? posts : posts.filter((post) => post.tags.includes(topic));
}

/** One tap may fetch so many pages until a rare topic has something more to show. */
const FARTHEST = 5;

/** Fetches the next older page, down to the first post ever written. */
export async function loadMoreCommunityPosts(pages = FARTHEST): Promise<void> {
  if (!API.isRemote() || ui.postsLoadingMore || ui.postsHasMore === false) return;
  const before = feedEnd(feedNow());
  if (!before) {
    ui.postsHasMore = false;
    render();
    return;
  }
  ui.postsLoadingMore = true;
  render();

  const isMine = sameAccount();
  try {
    const page = await API.posts({ silent: true, before, limit: FEED_PAGE });
    if (!isMine()) return;
    ui.postsLoadingMore = false;
    // A pull has moved the end of the feed meanwhile: this page would leave a gap above it.
    if (feedEnd(feedNow()) !== before) {
      await loadMoreCommunityPosts(pages);
      return;
    }
    const shown = communityFeedPosts().length;
    takeOlderPage(page);
    const isNothingNew = ui.topic !== '全部' && communityFeedPosts().length === shown;
    if (isNothingNew && ui.postsHasMore && pages > 1) {
      await loadMoreCommunityPosts(pages - 1);
      return;
    }
  } catch (error) {
    if (!isMine()) return;
    ui.postsLoadingMore = false;
    toastError(error, '加载更早帖子失败，请稍后重试');
  }
  render();
}

function takeOlderPage(page: unknown): void {
  const isList = Array.isArray(page);
  ui.postsHasMore = isList && page.length >= FEED_PAGE;
  if (isList) ui.postsOlder = addOlderPage(feedNow(), takePage(listOf(page, readPost)));
}
