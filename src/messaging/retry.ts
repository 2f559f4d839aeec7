import { API } from '../core/api';
import { G } from '../core/app';
import { newClientId } from '../core/merge-messages';
import type { Chat, Message } from '../core/records';
import { Store } from '../core/store';
import { render, renderAtOnce } from '../shell/render';
import { openSheet } from '../shell/sheet';
import { toast } from '../shell/toast';
import { isOpenChat } from '../shell/ui';
import { dropFile, fileOf } from './local-files';
import { type Content, deliver, findOutgoing, markFailed } from './outbox';
import { takeFromInput } from './returned-words';

/** Sends a failed message again. It is named by its time, which its button carries. */
export async function retryChatMessage(chatId: string, ts: string | number): Promise<void> {
  const chat = Store.findChat(chatId);
  const message = chat?.messages.find((one) => one.failed && String(one.ts) === String(ts));
  if (!chat || !message) return;
  message.clientId ||= newClientId();
  if (isLocal(message.image || message.video) && !fileOf(message.clientId)) {
    offerNewChoice(chat, message);
    return;
  }
  Object.assign(message, { failed: false, local: true });
  Store.save();
  takeFromInput(chat, message.text);
  show(chat);
  const isSent = await send(chat.id, message);
  if (findOutgoing(chat.id, message)) toast(isSent ? '已发送' : '仍未发出，请稍后再试');
  show(chat);
}

async function send(chatId: string, message: Message): Promise<boolean> {
  try {
    const { words, content } = await contentOf(message, (uploaded) => {
      const held = findOutgoing(chatId, message);
      if (held) Object.assign(held.message, uploaded);
      Store.save();
    });
    return await deliver(chatId, message, words, content);
  } catch {
    return !markFailed(chatId, message);
  }
}

/** What the server has to be told, after whatever still lies on this phone only was uploaded. */
async function contentOf(
  message: Message,
  note: (uploaded: Partial<Message>) => void,
): Promise<{ words: string; content: Content }> {
  const { clientId, text, sticker, animated, image, video, duration } = message;
  if (sticker) return { words: '', content: { sticker, animated } };
  const file = fileOf(clientId);
  if (video) {
    if (!isLocal(video) || !file) return { words: text, content: { video, duration } };
    note({ uploading: true });
    const { url } = await stored(API.uploadVideo(file));
    note({ uploading: false, video: url });
    dropFile(clientId);
    return { words: text, content: { video: url, duration } };
  }
  if (!isLocal(image) && !image.startsWith('data:image/')) {
    return { words: text, content: { image } };
  }
  const { url } = await stored(file ? API.uploadImageBlob(file) : API.uploadImage(image));
  note({ image: url });
  dropFile(clientId);
  return { words: '', content: { image: url } };
}

async function stored<T extends { url: string }>(upload: Promise<T>): Promise<T> {
  const reply = await upload;
  if (!reply.url) throw new Error('The server has named no place for the file.');
  return reply;
}

function isLocal(address: string): boolean {
  return address.startsWith('blob:');
}

/** The file went with the last run of the app. */
function offerNewChoice(chat: Chat, message: Message): void {
  openSheet({
    title: '这个文件已经不在了，请重新选择',
    items: [
      {
        label: '重新选择',
        icon: 'image',
        onClick() {
          remove(chat, message);
          G.pickChatMedia?.();
        },
      },
      { label: '删除这条', icon: 'trash', danger: true, onClick: () => remove(chat, message) },
    ],
  });
}

function remove(chat: Chat, message: Message): void {
  const held = findOutgoing(chat.id, message);
  if (!held) return;
  held.chat.messages = held.chat.messages.filter((one) => one !== held.message);
  Store.save();
  render();
}

function show(chat: Chat): void {
  if (isOpenChat(chat)) renderAtOnce();
}
