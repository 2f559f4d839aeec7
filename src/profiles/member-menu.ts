/*
 * Opens the sheet of further things to do about a member, with entries chosen by the relation at
 * that moment. Each entry passes the uid on to the function that does the work.
 */
import { G } from '../core/base/app';
import { Store } from '../core/document/store';
import { reportUserSheet } from '../posts/report';
import { openSheet } from '../shell/frame/sheet';
import { toast } from '../shell/frame/toast';
import { isBlockedPeer, isFollowing, isMutual, isOfficial } from '../shell/members/follow-state';
import { blockConfirm, unblockConfirm } from './block';
import { unfollowConfirm } from './follow';

/** What else can be done about a member. */
export function openMemberMenu(uid: string): void {
  // The official team gets a toast and no sheet at all, so neither reporting nor messaging is
  // offered here.
  if (isOfficial(uid)) {
    toast('官方团队不可解除关注或拉黑');
    return;
  }
  // For a member who is not followed the second item is false instead of an entry. Blocking and
  // unblocking take the same place, so exactly one of them appears.
  openSheet({
    title: Store.user(uid).name || '用户',
    items: [
      {
        label: '发消息',
        icon: 'message',
        onClick: () => G.handleAction?.('open-chat-direct', uid),
      },
      isFollowing(uid) && {
        label: isMutual(uid) ? '删除好友' : '取消关注',
        icon: 'user',
        danger: true,
        onClick: () => unfollowConfirm(uid),
      },
      isBlockedPeer(uid)
        ? { label: '解除拉黑', icon: 'shield', onClick: () => unblockConfirm(uid) }
        : { label: '拉黑', icon: 'shield', danger: true, onClick: () => blockConfirm(uid) },
      {
        label: '举报该用户',
        icon: 'flag',
        danger: true,
        onClick: () => reportUserSheet(uid),
      },
    ],
  });
}
