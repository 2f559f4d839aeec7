import { Store } from '../core/document/store';
import type { ActionTable } from '../core/markup/act';
import { toast } from '../shell/frame/toast';
import { unblockConfirm } from './block';
import { toggleFollow, unfollowConfirm } from './follow';

/** Following, leaving and blocking other members, wherever they appear. */
export const relationActions = {
  'do-follow': { run: (uid) => void (uid && toggleFollow(uid)) },
  'unfollow-user': { run: (uid) => void (uid && unfollowConfirm(uid)) },
  'unblock-user': { run: (uid) => void (uid && unblockConfirm(uid)) },
  'safety-follow-tip': { run: (uid) => explainNoFollow(uid) },
} satisfies ActionTable;

/** Members under a penalty cannot be followed. */
function explainNoFollow(uid: string | null): void {
  toast(Store.user(uid).banned ? '对方账号已被封禁，无法关注' : '对方账号已被限制关注');
}

type Table = typeof relationActions;
declare module '../core/markup/act' {
  interface ActionRegistry extends Table {}
}
