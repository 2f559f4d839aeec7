import { API } from '../core/api';
import { G } from '../core/base/app';
import { sameUid } from '../core/base/identity';
import { Store } from '../core/document/store';
import { sameAccount } from '../core/server/connection';
import { openDialog } from '../shell/frame/dialog';
import { toast, toastError, toastQuote } from '../shell/frame/toast';
import { isOfficial } from '../shell/members/follow-state';
import { render } from '../shell/page/render';
import { noteRelation } from '../shell/sync/relation';

export function blockConfirm(uid: string): void {
  if (isOfficial(uid)) {
    toast('官方团队不可拉黑');
    return;
  }
  const name = nameOf(uid);
  openDialog({
    title: `拉黑 ${name}`,
    desc: '拉黑后，对方无法查看你的动态，也无法给你发送私信。你可以随时在 TA 的主页解除拉黑。',
    okText: '拉黑',
    danger: true,
    onOk() {
      const done = `已拉黑 ${name}，对方无法查看你的动态或给你发消息`;
      void setBlocked(uid, true, API.isRemote() ? done : '已拉黑');
    },
  });
}

export function unblockConfirm(uid: string): void {
  openDialog({
    title: '解除拉黑',
    desc: `解除拉黑后，${nameOf(uid)}可以重新查看你的动态并给你发送私信。`,
    okText: '解除拉黑',
    onOk() {
      void setBlocked(uid, false, '已解除拉黑');
    },
  });
}

function nameOf(uid: string): string {
  return Store.knownUser(uid)?.name || '该用户';
}

/** Only the server can shut somebody out, so nothing changes before it has. */
async function setBlocked(uid: string, on: boolean, done: string): Promise<void> {
  if (API.isRemote()) {
    const isMine = sameAccount();
    try {
      await API.block(uid, on);
    } catch (error) {
      if (isMine()) toastError(error, '操作失败');
      return;
    }
    if (!isMine()) return;
  }
  const stored = Store.get();
  const listed = (uids: readonly string[] = []) => {
    const others = uids.filter((one) => !sameUid(one, uid));
    return on ? [...others, uid] : others;
  };
  stored.blocked = listed(stored.blocked);
  if (API.isRemote()) stored.me.blocked = listed(stored.me.blocked);
  if (on) endFollow(uid);
  // Their page may have been read while they were blocked, and the server shows nothing then.
  else if (API.isRemote()) void G.learnMember?.(uid);
  Store.save();
  render();
  toastQuote(done);
}

function endFollow(uid: string): void {
  if (API.isRemote()) noteRelation(uid, { follow: false, mutual: false });
  else if (Store.isFollowing(uid)) Store.toggleFollow(uid);
}
