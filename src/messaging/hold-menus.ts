import { cut } from '../core/base/text';
import { fmtTime } from '../core/base/time';
import { Store } from '../core/document/store';
import type { Chat, Message } from '../core/records';
import { reportSheet, reportUserSheet } from '../posts/about';
import { openSheet } from '../shell/frame/sheet';
import { toast } from '../shell/frame/toast';
import { render } from '../shell/page/render';
import { copyText } from '../shell/phone/copy';
import { choiceItems, reportItem } from './chat-items';
import { nameOfMedia } from './chat-list';
import { deleteChatConfirm } from './end-chat';
import { heldMessage } from './held-message';
import { markChatReadNow } from './read-marks';
import { recallMsg } from './recall';

const RECALL_WITHIN = 120_000;

/** The menu of a chat's row in the list. */
export function openRowMenu(chatId: string): void {
  const chat = Store.findChat(chatId);
  if (!chat) return;
  const { id, name } = chat;
  openSheet({
    title: name,
    items: [
      ...choiceItems(chat, 'bell'),
      { label: '标记已读', icon: 'check', onClick: () => markRead(id) },
      {
        label: '删除对话框',
        icon: 'trash',
        danger: true,
        onClick: () => deleteChatConfirm(chat),
      },
      reportItem(chat),
    ],
  });
}

function markRead(chatId: string): void {
  const chat = Store.findChat(chatId);
  if (!chat) return;
  chat.unread = 0;
  markChatReadNow(chatId);
  Store.save();
  render();
  toast('已标记已读');
}

interface Held {
  chat: Chat;
  message: Message;
}

function findMessage(chatId: string, index: string, name: string): Held | null {
  const chat = Store.findChat(chatId);
  const message = chat && heldMessage(chat, index, name);
  return message ? { chat, message } : null;
}

export function openMessageMenu(chatId = '', index = '', ...names: string[]): void {
  const name = names.join('|');
  // Looked up anew at the tap: lists move while a menu is open.
  const find = () => findMessage(chatId, index, name);
  const held = find();
  if (!held) return;
  const { uid, text, ts } = held.message;
  const isMine = uid === 'me';
  const isOthers = !isMine && uid !== 'sys';
  openSheet({
    title: `${isMine ? '我' : Store.user(uid).name}：${cut(text, 14)}`,
    items: [
      { label: '复制', icon: 'copy', onClick: () => copyText(text) },
      isMine &&
        Date.now() - ts <= RECALL_WITHIN && {
          label: '撤回这条消息',
          icon: 'undo',
          danger: true,
          onClick() {
            const now = find();
            if (now) recallMsg(now.chat.id, now.message);
          },
        },
      isOthers && {
        label: '举报这条言论',
        icon: 'flag',
        danger: true,
        onClick() {
          const { chat, message } = find() ?? held;
          const { image, sticker } = message;
          reportSheet({
            kind: 'msg',
            targetId: `${chat.id}|${chat.messages.indexOf(message)}`,
            name: `${chat.id}|${name}`,
            label: cut(text, 16),
            uid,
            content: text || `${nameOfMedia(message)} ${fmtTime(ts)}`,
            picture: image || sticker,
          });
        },
      },
      isOthers && {
        label: '举报该用户',
        icon: 'shield',
        onClick: () => reportUserSheet(uid),
      },
    ],
  });
}
