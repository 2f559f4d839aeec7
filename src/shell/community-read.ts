import { API } from '../core/api';
import { Store } from '../core/store';

/** Just past everything this phone knows of, whatever the clocks of phone and server say. */
export function communityReadStamp(): number {
  let newest = 0;
  for (const post of Store.get().posts) {
    newest = Math.max(newest, post.ts, ...post.comments.map((comment) => comment.ts));
  }
  return Math.max(Date.now(), newest + 1);
}

/** The member has seen the community: everything known now counts as read. */
export function markCommunityRead(syncServer: boolean): void {
  const { settings } = Store.get();
  settings.communityReadAt = Math.max(settings.communityReadAt ?? 0, communityReadStamp());
  clearUnseenLikes();
  Store.save();
  if (syncServer && API.isRemote()) void API.postsSeen();
}

/** The same for a repaint of the community, which happens often: it writes only news. */
export function markCommunitySeen(): void {
  const { settings } = Store.get();
  const stamp = communityReadStamp();
  if ((settings.communityReadAt ?? 0) < stamp) {
    settings.communityReadAt = stamp;
    Store.save();
  }
  if (clearUnseenLikes()) {
    Store.save();
    if (API.isRemote()) void API.postsSeen();
  }
}

function clearUnseenLikes(): boolean {
  let any = false;
  for (const post of Store.get().posts) {
    if (!post.likeUnread) continue;
    post.likeUnread = 0;
    any = true;
  }
  return any;
}
