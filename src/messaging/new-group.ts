import { API } from '../core/api';
import { listOf, parseJson, record, text, texts } from '../core/base/read';
import { cut } from '../core/base/text';
import { Store } from '../core/document/store';
import { act } from '../core/markup/act';
import { attr, html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { readChat } from '../core/readers/read-chat';
import type { Chat } from '../core/records';
import { navBar } from '../shell/frame/nav-bar';
import { objectionPlace, objectTo } from '../shell/frame/objection';
import { toast } from '../shell/frame/toast';
import { mutualIds } from '../shell/members/follow-state';
import { countOnce } from '../shell/page/deed';
import { longList } from '../shell/page/long-list';
import { applyView, go } from '../shell/page/navigate';
import { once } from '../shell/page/once';
import { render } from '../shell/page/render';
import { change, ui } from '../shell/state/ui';
import { learnFriends } from '../shell/sync/followers';
import { remotePull } from '../shell/sync/pull';
import { pickRowHTML, ROW_HEIGHT } from './friend-picker';
import { isGroupOwner } from './group-owner';

const LONGEST_GROUP_NAME = 16;

/** Counts the forms: while a group is being founded, the next choice of friends may begin. */
let form = 0;

export function openNewGroup(): void {
  form++;
  change({ groupPick: [], groupName: '' });
  go('newGroup');
  void learnFriends().then(render);
}

export function renderNewGroup(): Markup {
  const friends = mutualIds();
  return html`
    <div class="page">
      ${navBar('发起群聊', html`<button type="button" class="btn btn-primary small"${act('do-create-group')}${attr('disabled', createGroup.isBusy())}>创建</button>`)}
      <div class="scroll group-form">
        <label class="field">
          <span class="field-label">群名称</span>
          <input id="groupName" class="input" maxlength="${LONGEST_GROUP_NAME}" autocomplete="off" enterkeyhint="done"
            placeholder="例如：冬日特典讨论组" data-bound value="${ui.groupName}">
        </label>
        ${objectionPlace()}
        <h2 class="field-label">邀请好友（已选 ${picked(friends).length} 人，群主 + 1 位好友即可建群）</h2>
        ${
          friends.length
            ? html`<div class="list" data-list="friends">${longList('friends', friends, String, friendRow, ROW_HEIGHT)}</div>`
            : html`<div class="empty">${icon('users')}还没有互关好友<small>互相关注后即可邀请进群</small></div>`
        }
        <div class="end"></div>
      </div>
    </div>`;
}

/** Whoever has ended the friendship since they were chosen does not come along. */
function picked(friends = mutualIds()): string[] {
  return ui.groupPick.filter((uid) => friends.includes(uid));
}

function friendRow(uid: string): Markup {
  return pickRowHTML(uid, ui.groupPick.includes(uid), act('group-pick', uid));
}

export function nameGroup(name: string): void {
  ui.groupName = name;
}

export function togglePick(uid: string | null): void {
  if (!uid) return;
  const { groupPick } = ui;
  ui.groupPick = groupPick.includes(uid)
    ? groupPick.filter((one) => one !== uid)
    : [...groupPick, uid];
  render();
}

export const createGroup = once(async (isMine) => {
  const own = form;
  const name = cut((ui.groupName ?? '').trim(), LONGEST_GROUP_NAME);
  const members = picked();
  if (!name) {
    objectTo('groupName', '请填写群聊名称');
  } else if (!members.length) {
    toast('发起群聊至少要选择一位好友（群主 + 好友共 2 人）');
  } else if (!API.isRemote()) {
    finish(Store.createGroup(name, members).id);
  } else {
    const chatId = await found(name, members);
    if (!isMine()) return;
    if (own === form) finish(chatId);
    else toast('群聊已创建');
  }
}, '创建失败');

/** Founds the group, and gives its id. */
async function found(name: string, members: readonly string[]): Promise<string> {
  const ownOf = (chats: readonly Pick<Chat, 'id' | 'name' | 'type' | 'owner' | 'createdBy'>[]) =>
    chats.filter((chat) => chat.name === name && isGroupOwner(chat));
  const group = await countOnce({
    name: `new group ${name}`,
    what: members.join(' '),
    send: async () => record(await API.createGroup(name, members)),
    before: async () => JSON.stringify(ownOf(Store.get().chats).map(({ id }) => id)),
    async look({ before }) {
      const chats = await API.chats(true);
      if (!Array.isArray(chats)) throw new Error('new-group: no list came');
      const known = texts(parseJson(before));
      return ownOf(listOf(chats, readChat)).find(({ id }) => !known.includes(id)) ?? null;
    },
    unsure: '不确定是否已经创建，请稍后再试',
  });
  // The chat itself comes with the next list.
  await remotePull({ light: true });
  return text(group.id);
}

/** Whoever has left the form meanwhile finds the group in the list. */
function finish(chatId: string): void {
  toast('群聊已创建');
  ui.groupPick = [];
  if (ui.view !== 'newGroup') return;
  ui.stack = [];
  if (Store.findChat(chatId)) applyView('chat', { chatId, tab: 'messages' });
  else applyView('messages', { tab: 'messages' });
}
