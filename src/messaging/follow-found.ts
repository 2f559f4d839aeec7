import { API } from '../core/api';
import { flag, record } from '../core/read';
import { Store } from '../core/store';
import { isMutual } from '../shell/follow-state';
import { remotePull } from '../shell/pull';
import { noteRelation } from '../shell/relation';
import { render } from '../shell/render';
import { toast, toastError } from '../shell/toast';
import { ui } from '../shell/ui';

/** Follows a member who was found by the search. */
export async function followFound(uid: string | null): Promise<void> {
  if (!uid || busy.has(uid)) return;
  if (!API.isRemote()) {
    Store.toggleFollow(uid);
    toast(Store.isMutual(uid) ? '已互相关注' : '已关注，等待对方回关');
    render();
    return;
  }
  const { token } = API;
  busy.add(uid);
  render();
  try {
    const reply = record(await API.addFriend(uid));
    // They may have followed back while the answer was on its way.
    if (API.token === token) noteFollow(uid, flag(reply.mutual) || isMutual(uid));
  } catch (error) {
    if (API.token === token) toastError(error, '操作失败');
  } finally {
    busy.delete(uid);
    render();
  }
}

/** Members whose follow a slow server has still to confirm: their button has been heard. */
const busy = new Set<string>();

export function isBeingFollowed(uid: string): boolean {
  return busy.has(uid);
}

function noteFollow(uid: string, mutual: boolean): void {
  const found = ui.searchResult?.users.find((user) => user.uid === uid);
  if (found) Object.assign(found, { follow: true, mutual });
  noteRelation(uid, { follow: true, mutual });
  Store.save();
  // Friends have a chat without limits; the next list brings it.
  if (mutual) void remotePull().then(render);
  toast(mutual ? '已关注，你们已互相关注' : '已关注，等待对方回关');
  render();
}
