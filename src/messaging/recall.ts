import { API } from '../core/api';
import { number, record, text } from '../core/base/read';
import { mergeChatMessages, messageKey } from '../core/document/merge-messages';
import { Store } from '../core/document/store';
import type { Message } from '../core/records';
import { sameAccount } from '../core/server/connection';
import { toast, toastError } from '../shell/frame/toast';
import { render } from '../shell/page/render';
import { isOpenChat } from '../shell/state/where';
import { dropFile } from './local-files';
import { replyTo } from './outbox';
import { currentChat } from './temporary-chat';

/** Takes an own message back, here at once and then for everybody. */
export function recallMsg(chatId: string, message: Message): void {
  if (message.uid !== 'me') return;
  takeOut(chatId, message);
  toast('已撤回');
  if (!API.isRemote()) return;
  if (message.id) {
    void recall(chatId, message);
  } else if (message.local || message.uploading) {
    dropFile(message.clientId);
    void recallUnderway(chatId, message);
  }
}

async function recallUnderway(chatId: string, message: Message): Promise<void> {
  const isMine = sameAccount();
  const { id, ts } = record(await replyTo(chatId, message));
  if (!ts || !isMine()) return;
  await recall(chatId, { ...message, id: text(id), ts: number(ts), local: false });
}

async function recall(chatId: string, message: Message): Promise<void> {
  const isMine = sameAccount();
  try {
    await API.recall(chatId, message.ts);
    // The server's own event may have brought it again meanwhile.
    if (isMine()) takeOut(chatId, message);
  } catch (error) {
    if (!isMine()) return;
    putBack(chatId, message);
    toastError(error, '撤回失败，请稍后重试');
  }
}

/** The line that stands in for a recalled message bears its name, and stays. */
function takeOut(chatId: string, message: Message): void {
  const key = messageKey(message);
  replaceMessages(chatId, (messages) =>
    messages.filter((one) => one.uid === 'sys' || messageKey(one) !== key),
  );
}

function putBack(chatId: string, message: Message): void {
  replaceMessages(chatId, (messages) => mergeChatMessages([message], messages));
}

function replaceMessages(chatId: string, change: (messages: Message[]) => Message[]): void {
  const chat = currentChat(chatId);
  if (!chat) return;
  chat.messages = change(chat.messages);
  Store.save();
  if (isOpenChat(chat)) render();
}
