import { API } from '../core/api';
import { flag, record } from '../core/base/read';
import { Store } from '../core/document/store';
import { readUser } from '../core/readers/read-user';
import { sameAccount } from '../core/server/connection';
import { refusalOf } from '../core/server/request';
import { openDialog } from '../shell/frame/dialog';
import { toast } from '../shell/frame/toast';
import { isFollowing, isMutual, isOfficial } from '../shell/members/follow-state';
import { render } from '../shell/page/render';
import { belongings } from '../shell/state/belongings';
import { ui } from '../shell/state/ui';
import { remotePull } from '../shell/sync/pull';
import { changeChats } from '../shell/sync/pull-chats';
import { forgetChoices, noteRelation } from '../shell/sync/relation';
import { rememberRelation } from './remember-relation';

/** How long a follow button waits for the answer to its last tap. */
const PATIENCE = 2500;

/** What a follow button does: it follows, or ends the follow that there is. */
export async function toggleFollow(uid: string): Promise<void> {
  if (isOfficial(uid)) {
    toast(OFFICIAL_STAYS);
    return;
  }
  if (Date.now() - (unanswered.get(uid)?.at ?? 0) < PATIENCE) {
    toast('正在处理关注状态，请稍候');
    return;
  }
  if (!API.isRemote()) {
    const follow = Store.toggleFollow(uid);
    toast(outcome(follow, Store.isMutual(uid)));
    render();
    return;
  }
  const follow = !isFollowing(uid);
  const mutual = await setFollow(uid, follow, follow ? '已关注' : '已取消关注', '关注失败：');
  if (mutual === null) return;
  toast(outcome(follow, mutual));
  // Friends have a chat without limits, which the server's list brings.
  if (mutual) void remotePull().then(render);
}

const OFFICIAL_STAYS = '官方团队不可解除关注或拉黑';

function outcome(follow: boolean, mutual: boolean): string {
  if (!follow) return '已取消关注';
  return mutual ? '已互相关注，可以自由私信' : '已关注，等待对方回关';
}

/** Between friends it ends the friendship, which the question says. */
export function unfollowConfirm(uid: string): void {
  if (isOfficial(uid)) {
    toast(OFFICIAL_STAYS);
    return;
  }
  const friends = isMutual(uid);
  const title = friends ? '删除好友' : '取消关注';
  openDialog({
    title,
    desc: friends
      ? '解除后你们将不再是好友，互关关系一并取消，对方无法再给你发送私信。'
      : '取消关注后，对方会从你的关注列表移除；你们本来就不是互关好友，聊天记录不会删除。',
    okText: title,
    danger: true,
    onOk() {
      const done = friends ? '已删除好友' : '已取消关注';
      if (API.isRemote()) void setFollow(uid, false, done, '取消关注失败：');
      else unfollowHere(uid, done);
    },
  });
}

function unfollowHere(uid: string, done: string): void {
  if (Store.isFollowing(uid)) Store.toggleFollow(uid);
  const stored = Store.get();
  stored.friends = stored.friends.filter((one) => one !== uid);
  Store.save();
  toast(done);
  render();
}

/**
 * A tap shows before the server has answered it, and the next one may come before that:
 *
 *   "关注"        followed              request 1
 *   "取消关注"    not followed          request 2
 *                 (stays so)            answer 1: a later tap counts
 *                 as before "关注"      refusal 2: the server is asked whether 1 has counted
 */
interface Tap {
  at: number;
  /** Everything since the first tap that has no answer. */
  takeBack(): void;
}

/** By uid, the last tap on a member's follow button, until it is answered. */
const unanswered = new Map<string, Tap>();
belongings.push(() => unanswered.clear());

export function isFollowUnanswered(uid: string): boolean {
  return unanswered.has(uid);
}

/**
 * Shows the new state at once, then tells the server; what it refuses is taken back. Gives whether both
 * follow each other now. Null when nothing has come of it, or when the answer no longer matters because
 * of a later tap or another account.
 */
async function setFollow(
  uid: string,
  follow: boolean,
  done: string,
  failed: string,
): Promise<boolean | null> {
  const former = unanswered.get(uid);
  const tap: Tap = { at: Date.now(), takeBack: former?.takeBack ?? rememberRelation(uid) };
  unanswered.set(uid, tap);
  ui.followOverride[uid] = follow;
  ui.mutualOverride[uid] = false;
  noteRelation(uid, follow ? { follow } : { follow, mutual: false });
  show(done);

  const answer = await changeChats(API.follow(uid, follow)).then(
    (reply) => ({ mutual: follow && flag(record(reply).mutual) }),
    (error: unknown) => ({ error }),
  );
  if (unanswered.get(uid) !== tap) return null;
  unanswered.delete(uid);
  if ('mutual' in answer) {
    // Lists that were on their way may have undone it meanwhile; an event may know more already.
    const mutual = answer.mutual || (follow && isMutual(uid));
    noteRelation(uid, { follow, mutual });
    show();
    return mutual;
  }
  const { error } = answer;
  tap.takeBack();
  const isUnsure = former || !refusalOf(error).status;
  if (isUnsure) forgetChoices(uid);
  show(failed + ((error instanceof Error && error.message) || '网络不稳定，请重试'));
  if (isUnsure) void learnRelation(uid);
  return null;
}

/** Perhaps only an answer was lost. The server knows what holds. */
async function learnRelation(uid: string): Promise<void> {
  const isMine = sameAccount();
  const user = readUser(await API.user(uid).catch(() => null));
  if (!isMine() || unanswered.has(uid) || user?.follow === undefined) return;
  noteRelation(uid, { follow: user.follow, mutual: Boolean(user.mutual) });
  show();
}

function show(words = ''): void {
  Store.save();
  if (words) toast(words);
  render();
}
