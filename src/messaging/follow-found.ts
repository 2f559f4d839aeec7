import { API } from '../core/api';
import { flag, record } from '../core/base/read';
import { Store } from '../core/document/store';
import { toast } from '../shell/frame/toast';
import { isMutual } from '../shell/members/follow-state';
import { once } from '../shell/page/once';
import { render } from '../shell/page/render';
import { ui } from '../shell/state/ui';
import { remotePull } from '../shell/sync/pull';
import { noteRelation } from '../shell/sync/relation';

/** Follows a member who was found by the search. */
export const followFound = once(async (isMine, uid: string) => {
  if (!API.isRemote()) {
    Store.toggleFollow(uid);
    toast(Store.isMutual(uid) ? '已互相关注' : '已关注，等待对方回关');
    return;
  }
  const reply = record(await API.addFriend(uid));
  // They may have followed back while the answer was on its way.
  if (isMine()) noteFollow(uid, flag(reply.mutual) || isMutual(uid));
}, '操作失败');

function noteFollow(uid: string, mutual: boolean): void {
  const found = ui.searchResult?.users.find((user) => user.uid === uid);
  if (found) Object.assign(found, { follow: true, mutual });
  noteRelation(uid, { follow: true, mutual });
  Store.save();
  // Friends have a chat without limits; the next list brings it.
  if (mutual) void remotePull().then(render);
  toast(mutual ? '已关注，你们已互相关注' : '已关注，等待对方回关');
}
