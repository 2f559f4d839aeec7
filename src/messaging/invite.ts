import { API } from '../core/api';
import { WEB } from '../core/base/settings';
import { Store } from '../core/document/store';
import { closest, elementOf } from '../core/markup/dom';
import { attr, html } from '../core/markup/html';
import { paint } from '../core/markup/paint';
import type { Chat } from '../core/records';
import { openDialog } from '../shell/frame/dialog';
import { closeOverlay, mountOverlay } from '../shell/frame/overlay';
import { openSheet } from '../shell/frame/sheet';
import { toast, toastError } from '../shell/frame/toast';
import { mutualIds } from '../shell/members/follow-state';
import { render } from '../shell/page/render';
import { copyText } from '../shell/phone/copy';
import { learnFriends } from '../shell/sync/followers';
import { remotePull } from '../shell/sync/pull';
import { pickRowHTML } from './friend-picker';
import { isKnownMember } from './known-member';

/** The ways into a group that has a code. */
export function inviteEntrySheet(chat: Chat): void {
  openSheet({
    title: `邀请同好进「${chat.name}」`,
    items: [
      { label: '分享群聊码', icon: 'copy', onClick: () => copyGroupCode(chat) },
      { label: '邀请互关好友', icon: 'users', onClick: () => inviteGroupSheet(chat) },
    ],
  });
}

function copyGroupCode({ name, code }: Chat): void {
  const invitation = [
    `我在岚汐（檀芷歌二创社区）建了一个群：${name}`,
    `下载岚汐后，在「搜索添加码」里输入 ${code}，填备注申请加群，和我一起聊天。`,
    `官网：${WEB}`,
  ];
  openDialog({
    title: `群聊码 ${code}`,
    desc: '好友在「搜索添加码」里输入这个群聊码，填写备注后即可申请加入；群主在会话菜单的「入群申请」里审核。',
    okText: '复制群聊码',
    cancelText: '关闭',
    onOk: () => copyText(invitation.join('\n'), '群聊码已复制，发到群里即可'),
  });
}

export function inviteGroupSheet(chat: Chat): void {
  const friends = mutualIds();
  if (!friends.length) {
    toast('还没有可邀请的互关好友');
    return;
  }
  const candidates = friends.filter((uid) => !isKnownMember(chat, uid));
  if (candidates.length) letPick(chat.id, candidates);
  else toast('互关好友都已经在群里了');
}

function letPick(chatId: string, candidates: readonly string[]): void {
  const picked = new Set<string>();
  const sheet = elementOf(html`
    <div class="pick-sheet" role="dialog" aria-modal="true" aria-label="邀请好友进群">
      <div class="sheet-grip"></div>
      <div class="sheet-title">邀请好友进群</div>
      <div class="pick-list"></div>
      <div class="pick-foot"><button type="button" class="btn btn-primary wide">发送邀请</button></div>
    </div>`);
  const friends = sheet.querySelector('.pick-list');
  const send = sheet.querySelector<HTMLButtonElement>('.btn');
  const show = (): void => {
    const rows = candidates.map((uid) => pickRowHTML(uid, picked.has(uid), attr('data-uid', uid)));
    if (friends) paint(friends, html`${rows}`);
    if (send) send.disabled = !picked.size;
  };
  friends?.addEventListener('click', ({ target }) => {
    const uid = closest(target, '[data-uid]')?.dataset.uid;
    if (!uid) return;
    if (!picked.delete(uid)) picked.add(uid);
    show();
  });
  send?.addEventListener('click', () => {
    closeOverlay();
    void invite(chatId, [...picked]);
  });
  show();
  mountOverlay(sheet, 'sheet');
  void learnFriends().then(show);
}

async function invite(chatId: string, uids: readonly string[]): Promise<void> {
  if (!API.isRemote()) {
    addMembers(chatId, uids);
    return;
  }
  try {
    await API.inviteGroup(chatId, uids);
  } catch (error) {
    toastError(error, '邀请失败');
    return;
  }
  toast('邀请已发送');
  await remotePull();
  render();
}

function addMembers(chatId: string, uids: readonly string[]): void {
  const chat = Store.findChat(chatId);
  if (!chat) return;
  chat.memberIds = [...(chat.memberIds ?? []), ...uids];
  chat.members = chat.memberIds.length;
  Store.save();
  render();
  toast('已邀请进群');
}
