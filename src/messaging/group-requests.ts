import { API } from '../core/api';
import { blankMessage } from '../core/base/blank';
import { listOf } from '../core/base/read';
import { Store } from '../core/document/store';
import { act } from '../core/markup/act';
import { html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { readJoinRequest } from '../core/readers/read-chat';
import type { JoinRequest } from '../core/records';
import { navBar } from '../shell/frame/nav-bar';
import { toast, toastError } from '../shell/frame/toast';
import { avatarHTML } from '../shell/members/avatar';
import { longList } from '../shell/page/long-list';
import { go } from '../shell/page/navigate';
import { once } from '../shell/page/once';
import { render } from '../shell/page/render';
import { ui } from '../shell/state/ui';
import { changeChats } from '../shell/sync/pull-chats';

let openings = 0;

/** Who wants to join one of the account's groups. The page opens before the server has answered. */
export async function openGroupRequests(groupId: string): Promise<void> {
  ui.groupRequests = null;
  if (isShown(groupId)) render();
  else go('groupRequests', { chatId: groupId });
  if (!API.isRemote()) {
    ui.groupRequests = Store.findChat(groupId)?.requests ?? [];
    render();
    return;
  }
  const opening = ++openings;
  try {
    await fetchRequests(groupId);
  } catch (error) {
    // Whoever left and came back on a slow line has another request under way, or its list already.
    if (!isShown(groupId) || opening !== openings || ui.groupRequests) return;
    ui.groupRequests = [];
    unread = groupId;
    render();
    toastError(error, '读取失败，请稍后重试');
  }
}

/** The group whose requests did not come. That is not to say that there are none. */
let unread = '';

async function fetchRequests(groupId: string): Promise<void> {
  const reply = await API.groupRequests(groupId);
  if (!isShown(groupId)) return;
  ui.groupRequests = listOf(reply, readJoinRequest);
  unread = '';
  render();
}

/** Somebody may ask while the owner still decides about others. */
export async function fetchNewRequests(): Promise<void> {
  const group = Store.findChat(ui.chatId);
  if (!group || !isShown(group.id) || !ui.groupRequests) return;
  if (group.requestCount !== ui.groupRequests.length) await fetchRequests(group.id).catch(() => {});
}

function isShown(groupId: string): boolean {
  return ui.view === 'groupRequests' && ui.chatId === groupId;
}

export function renderGroupRequests(): Markup {
  return html`
    <div class="page">
      ${navBar('入群申请')}
      <div class="scroll">${requestsHTML()}<div class="end"></div></div>
    </div>`;
}

/** How high a request with a line of words is. */
const ROW_HEIGHT = 142;

function requestsHTML(): Markup {
  const { groupRequests } = ui;
  if (!groupRequests)
    return html`<div class="empty waiting">${icon('mail')}正在读取入群申请…</div>`;
  if (!groupRequests.length && unread === ui.chatId) {
    return html`<div class="empty">${icon('mail')}入群申请没有加载出来<small>请检查网络，返回后再打开一次</small></div>`;
  }
  if (!groupRequests.length) {
    return html`<div class="empty">${icon('mail')}暂时没有入群申请<small>申请人填写备注后会出现在这里</small></div>`;
  }
  // Each goes at the tap. When it went with the answer, the next decision hit whoever had moved up under the finger.
  const undecided = groupRequests.filter(({ uid }) => !review.isBusy(uid));
  return html`<div class="list join-list" data-list="requests">${longList('requests', undecided, ({ uid }) => uid, requestHTML, ROW_HEIGHT)}</div>`;
}

function requestHTML({ uid, name, avatar, photo, code, note, mutual }: JoinRequest): Markup {
  return html`
    <div class="row join-request">
      <button type="button" class="post-av-tap"${act('open-user', uid)} aria-label="${name || '申请人'} 的主页">${avatarHTML({ uid, name: name || '申', avatar, photo })}</button>
      <div class="row-main">
        <b><span${act('open-user', uid)}>${name || '申请人'}</span><span class="tag">${mutual ? '好友' : '用户'}</span></b>
        <small>编号 ${code}</small>
        ${note && html`<blockquote>${note}</blockquote>`}
        <div class="join-acts">${decision(uid, true, '通过')}${decision(uid, false, '拒绝')}</div>
      </div>
    </div>`;
}

function decision(uid: string, isYes: boolean, words: string): Markup {
  return html`<button type="button" class="${isYes ? 'btn ghost small' : 'btn small'}"${act('group-review', uid)} data-ok="${isYes ? 1 : 0}">${words}</button>`;
}

/** Answers a request to join the open group. Neither a second answer nor the opposite one may follow. */
export const review = once(async (isMine, uid: string, approve: boolean) => {
  const groupId = ui.chatId;
  if (!groupId) return;
  if (API.isRemote()) {
    try {
      await changeChats(API.reviewGroup(groupId, uid, approve));
    } catch (error) {
      // Only the answer may be lost, and the request be decided: until that is known it stays away.
      await fetchRequests(groupId).catch(() => {});
      throw error;
    }
    if (!isMine()) return;
  } else {
    reviewHere(groupId, uid, approve);
  }
  if (ui.chatId === groupId) {
    ui.groupRequests = ui.groupRequests?.filter((request) => request.uid !== uid) ?? null;
  }
  toast(approve ? '已通过入群申请' : '已拒绝该申请');
}, '操作失败');

function reviewHere(groupId: string, uid: string, approve: boolean): void {
  const chat = Store.findChat(groupId);
  if (!chat) return;
  chat.requests = (chat.requests ?? []).filter((request) => request.uid !== uid);
  if (approve) {
    chat.memberIds = [...(chat.memberIds ?? []), uid];
    chat.members = chat.memberIds.length;
    const text = `${Store.user(uid).name} 加入了群聊`;
    Store.appendMessage(groupId, { ...blankMessage(), uid: 'sys', text, ts: Date.now() });
  }
  Store.save();
}
