import { API } from '../../core/api';
import { Store } from '../../core/document/store';

/** When the newest post or comment that this phone knows of was written; 0 without any. */
function newestContent(): number {
  let newest = 0;
  for (const post of Store.get().posts) {
    newest = Math.max(newest, post.ts);
    for (const comment of post.comments) newest = Math.max(newest, comment.ts);
  }
  return newest;
}

/** Just past everything known, whatever the clocks of phone and server say. */
function communityReadStamp(): number {
  return Math.max(Date.now(), newestContent() + 1);
}

/**
 * What a phone holds at its first start is no news; what comes after it is. The same after its clock was ahead:
 * else nothing were news until the day that it has shown.
 */
export function communityReadAt(): number {
  const { settings } = Store.get();
  const known = settings.communityReadAt ?? 0;
  // Every paint of the tab bar asks, and there may be many posts.
  if (known && known <= Date.now()) return known;
  const newest = newestContent();
  // After a sign-in the posts are still to come. On a phone whose clock is behind, what was read is later than now.
  if (known && (!newest || known <= newest + 1)) return known;
  settings.communityReadAt = newest;
  return newest;
}

/** The member has seen the community: everything known now counts as read, likes included. */
export function markCommunityRead(syncServer: boolean): void {
  const { settings, posts } = Store.get();
  settings.communityReadAt = Math.max(settings.communityReadAt ?? 0, communityReadStamp());
  for (const post of posts) if (post.likeUnread) post.likeUnread = 0;
  Store.save();
  if (syncServer && API.isRemote()) void API.postsSeen();
}

/** The same while the community stays open. Each new mark has the whole document written, so it moves only for news. */
export function markCommunitySeen(): void {
  const { settings, posts } = Store.get();
  const hasLikes = posts.some((post) => post.likeUnread);
  if (hasLikes || newestContent() >= (settings.communityReadAt ?? 0)) markCommunityRead(hasLikes);
}
