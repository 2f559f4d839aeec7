import { API } from '../core/api';
import { blankMessage } from '../core/base/blank';
import { Store } from '../core/document/store';
import type { Chat } from '../core/records';
import { sameAccount } from '../core/server/connection';
import { refusalOf } from '../core/server/request';
import { openDialog } from '../shell/frame/dialog';
import { toast, toastError } from '../shell/frame/toast';
import { applyView } from '../shell/page/navigate';
import { once } from '../shell/page/once';
import { render } from '../shell/page/render';
import { ui } from '../shell/state/ui';
import { isOpenChat } from '../shell/state/where';
import { remotePull } from '../shell/sync/pull';
import { changeChats } from '../shell/sync/pull-chats';

/** Takes a chat off the list. Its messages stay, and the search still finds it. */
export function deleteChatConfirm({ id }: Chat): void {
  openDialog({
    title: '删除对话框',
    desc: '删除对话框将会清除当前聊天记录，可以通过搜索会话找回。',
    okText: '删除对话框',
    danger: true,
    onOk() {
      const chat = Store.findChat(id);
      if (!chat) return;
      const { unread } = chat;
      Object.assign(chat, { deleted: true, unread: 0 });
      Store.save();
      render();
      toast('已删除，可在搜索中找回');
      if (API.isRemote()) void tellServer(id, unread);
    },
  });
}

/** A chat that the server still lists would come back by itself, so the member is told why. */
async function tellServer(chatId: string, unread: number): Promise<void> {
  const isMine = sameAccount();
  try {
    await changeChats(API.deleteChat(chatId));
  } catch (error) {
    const chat = Store.findChat(chatId);
    if (!isMine() || !chat) return;
    // Otherwise the server would be told that they were read.
    Object.assign(chat, { deleted: false, unread: Math.max(unread, chat.unread) });
    Store.save();
    render();
    toastError(error, '删除失败，请稍后重试');
  }
}

export function leaveGroup({ id }: Chat): void {
  openDialog({
    title: '退出这个群聊？',
    desc: '退出后不会再收到该群的消息，群主会看到你退出的记录。',
    okText: '退出',
    danger: true,
    onOk: () => void leave(id),
  });
}

const leave = once(async (isMine, chatId: string) => {
  try {
    if (API.isRemote()) await changeChats(API.leaveGroup(chatId));
  } catch (error) {
    // When only the answer was lost, the server lists the group no more.
    if (isMine() && !refusalOf(error).status) await remotePull({ light: true });
    if (Store.findChat(chatId)) throw new Error('退出失败，请检查网络');
  }
  if (!isMine()) return;
  const stored = Store.get();
  stored.chats = stored.chats.filter((chat) => chat.id !== chatId);
  Store.save();
  toast('已退出群聊');
  // Whoever has gone elsewhere meanwhile stays there, but does not come back to this chat.
  ui.stack = ui.stack.filter((place) => place.view !== 'chat' || place.chatId !== chatId);
  if (isOpenChat({ id: chatId })) {
    ui.stack = [];
    applyView('messages', { tab: 'messages' });
  }
});

export function dissolveGroup({ id, name }: Chat): void {
  openDialog({
    title: `解散「${name}」？`,
    desc: '解散后群聊将无法恢复，群成员会看到「该群聊已解散」，且无法再发送消息。',
    okText: '解散群聊',
    danger: true,
    onOk: () => void dissolve(id),
  });
}

const dissolve = once(async (isMine, chatId: string) => {
  if (API.isRemote()) {
    await API.dissolveGroup(chatId);
    if (!isMine()) return;
    toast('群聊已解散');
    await remotePull();
  } else {
    const chat = Store.findChat(chatId);
    if (!chat) return;
    chat.dissolved = true;
    const line = { ...blankMessage(), uid: 'sys', text: '该群聊已解散', ts: Date.now() };
    Store.appendMessage(chatId, line);
    toast('群聊已解散');
  }
}, '解散失败');
