import { G } from '../core/base/app';
import { newClientId } from '../core/document/merge-messages';
import { Store } from '../core/document/store';
import { GONE } from '../core/files/gone-file';
import type { Chat, Message } from '../core/records';
import { kindOf } from '../core/rules/message-kinds';
import { openSheet } from '../shell/frame/sheet';
import { toast } from '../shell/frame/toast';
import { BLOCKED } from '../shell/members/follow-state';
import { render } from '../shell/page/render';
import { isOpenChat } from '../shell/state/where';
import { isWithBlocked } from './allowance';
import { fileOf } from './local-files';
import { contentOf, isLocal } from './message-content';
import { deliver, findOutgoing, markFailed } from './outbox';
import { takeFromInput } from './returned-words';

/** Sends a failed message again. It is named by its time, which its button carries. */
export async function retryChatMessage(chatId: string, ts: string | number): Promise<void> {
  const chat = Store.findChat(chatId);
  const message = chat?.messages.find((one) => one.failed && String(one.ts) === String(ts));
  if (!chat || !message) return;
  if (isWithBlocked(chat)) {
    toast(BLOCKED);
    return;
  }
  message.clientId ||= newClientId();
  if (isFileGone(message)) {
    offerNewChoice(chat, message);
    return;
  }
  Object.assign(message, { failed: false, local: true });
  Store.save();
  takeFromInput(chat, message.text);
  show(chat);
  const isSent = await send(chat.id, message);
  const held = findOutgoing(chat.id, message);
  const refusal = held && isFileGone(held.message) ? GONE : '仍未发出，请稍后再试';
  if (held) toast(isSent ? '已发送' : refusal);
  show(chat);
}

/** It went with the last run of the app, or its member has deleted it. */
function isFileGone(message: Message): boolean {
  const kind = kindOf(message);
  return kind !== undefined && isLocal(message[kind]) && !fileOf(message.clientId);
}

async function send(chatId: string, message: Message): Promise<boolean> {
  try {
    const { words, content } = await contentOf(chatId, message);
    return await deliver(chatId, message, words, content);
  } catch {
    return !markFailed(chatId, message);
  }
}

function offerNewChoice(chat: Chat, message: Message): void {
  openSheet({
    title: GONE,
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
  if (isOpenChat(chat)) render();
}
