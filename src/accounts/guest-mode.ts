import { API } from '../core/api';
import { Store } from '../core/document/store';
import type { Post } from '../core/records';
import { toast } from '../shell/frame/toast';
import { render } from '../shell/page/render';
import { change, ui } from '../shell/state/ui';
import { leaveAccount } from '../shell/sync/leave-account';
import { fetchNewest, takeNewest } from '../shell/sync/newest-posts';

/** A look around the community without an account. */
export function enterGuestMode(): void {
  if (API.isRemote() && Store.get().settings.signedOut) letGoOfAccount();
  change({
    guest: true,
    view: 'community',
    tab: 'community',
    stack: [],
    topic: '全部',
  });
  // The hearts belong to whoever was signed in before.
  for (const post of Store.allPosts()) {
    Object.assign(post, { liked: false, likeUnread: 0, likedBy: [] } satisfies Partial<Post>);
  }
  Store.save();
  render();
  if (API.isRemote()) void fetchFeed();
  toast('浏览模式：登录后才能聊天、发帖和申请');
}

/**
 * The server has ended its session, and whoever looks around is perhaps somebody else: her talks in the hut are
 * not theirs to read. What everybody may read stays, for a link may be about to open it. But the account's own
 * anonymous posts name it, and show its face beside its answers.
 */
function letGoOfAccount(): void {
  const stored = Store.get();
  const isForAll = ({ anon, uid, visibility, pending }: Post) =>
    !pending && !(anon && uid !== 'anon') && visibility !== 'followers' && visibility !== 'friends';
  const posts = stored.posts.filter(isForAll);
  const met = [...Store.allPosts()].filter(isForAll);
  API.logout();
  leaveAccount({ isKicked: true });
  delete stored.settings.signedOut;
  stored.posts = posts;
  Store.keepPosts(met);
}

async function fetchFeed(): Promise<void> {
  const newest = await fetchNewest({ silent: true }).catch(() => null);
  if (!newest || !ui.guest || ui.view !== 'community') return;
  if (newest.posts.length) takeNewest(newest, 'first');
  else ui.postsHasMore = false;
  render();
}
