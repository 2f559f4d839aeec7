import { API } from '../core/api';
import { listOf } from '../core/read';
import { readPost } from '../core/read-post';
import { Store } from '../core/store';
import { render } from '../shell/render';
import { toast } from '../shell/toast';
import { ui } from '../shell/ui';

/** A look around the community without an account. */
export function enterGuestMode(): void {
  Object.assign(ui, {
    guest: true,
    view: 'community',
    tab: 'community',
    stack: [],
    topic: '全部',
  } satisfies Partial<typeof ui>);
  const stored = Store.get();
  // The hearts belong to whoever was signed in before.
  stored.posts = stored.posts.map((post) => ({
    ...post,
    liked: false,
    likeUnread: 0,
    likedBy: [],
  }));
  Store.save();
  render();
  if (API.isRemote()) void fetchFeed();
  toast('浏览模式：登录后才能聊天、发帖和申请');
}

async function fetchFeed(): Promise<void> {
  const posts = listOf(await API.posts({ silent: true }).catch(() => []), readPost);
  if (!posts.length || !ui.guest || ui.view !== 'community') return;
  Store.get().posts = posts;
  Store.save();
  render();
}
