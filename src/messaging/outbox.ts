import { API } from '../core/api';
import { blankMessage } from '../core/base/blank';
import { number, record, text } from '../core/base/read';
import { confirmMessage, mergeChatMessages, newClientId } from '../core/document/merge-messages';
import { Store } from '../core/document/store';
import type { Chat, Message } from '../core/records';
import { wait } from '../core/server/http';
import { render } from '../shell/page/render';
import { isOpenChat } from '../shell/state/where';
import { currentChat, isTemporary, serverIdOf } from './temporary-chat';

/**
 * The way of a message out of this phone. Its bubble stands in the chat at once, under an id that goes
 * with every attempt; the server keeps one message for each. The reply, the pushed event or the next
 * list may confirm it, whichever comes first. Messages are looked up anew after every wait: a merge may
 * have put the server's copy in their place.
 *
 * Its member may take a message back while it is on its way. The server knows a message by its own time,
 * so the recall has to wait for the reply:
 *
 *   "太快了" stands in the chat      POST messages, clientId "c1"
 *   it is taken out again           `replyTo` waits
 *                                   reply: id "m7", ts 5
 *                                   POST recall, ts 5
 */

/** Puts a message into the chat before the server knows of it. */
export function addBubble(chat: Chat, content: Partial<Message>): Message {
  const message: Message = {
    ...blankMessage(),
    ...content,
    uid: 'me',
    clientId: newClientId(),
    local: true,
    ts: timeAtEnd(chat),
  };
  chat.messages.push(message);
  chat.updatedAt = message.ts;
  chat.unread = 0;
  Store.save();
  return message;
}

/** The phone's clock may run behind the server's; what is said now still stands last. */
export function timeAtEnd({ messages }: Chat): number {
  return Math.max(Date.now(), (messages.at(-1)?.ts ?? 0) + 1);
}

/** The message as its chat holds it now. */
export function findOutgoing(
  chatId: string,
  { clientId }: Message,
): { chat: Chat; message: Message } | null {
  const chat = currentChat(chatId);
  const message = chat?.messages.find((one) => one.clientId === clientId);
  return chat && message ? { chat, message } : null;
}

/**
 * Sends a message whose bubble stands already. False when it has failed and the bubble says so: what
 * follows from that is the caller's.
 */
export async function deliver(
  chatId: string,
  message: Message,
  words: string,
  content: Partial<Message> = {},
  onRefusal?: (error: unknown) => void,
): Promise<boolean> {
  const reply = send(chatId, message, words, content);
  replies.set(message.clientId, reply);
  try {
    markChatMsgSent(currentChat(chatId), message, await reply);
    return true;
  } catch (error) {
    const hasFailed = markFailed(chatId, message);
    if (hasFailed) onRefusal?.(error);
    return !hasFailed;
  } finally {
    replies.delete(message.clientId);
  }
}

async function send(
  chatId: string,
  message: Message,
  words: string,
  content: Partial<Message>,
): Promise<unknown> {
  const id = await serverIdOf(chatId);
  const { clientId } = message;
  // Its member may have taken it back while it waited, or have signed out.
  return inTurn(id, async () =>
    findOutgoing(id, message) ? API.sendMessage(id, words, { ...content, clientId }) : null,
  );
}

/** What messages on their way still wait for, by their client ids. */
const replies = new Map<string, Promise<unknown>>();

/** What the server says of a message that is on its way. Nothing when the message never leaves. */
export async function replyTo(chatId: string, message: Message): Promise<unknown> {
  try {
    return await replies.get(message.clientId);
  } catch {
    // Perhaps only the reply was lost, and the server's own event has brought the message again.
    const held = findOutgoing(chatId, message);
    return held?.message.id ? held.message : null;
  }
}

/** Takes over what the server's reply says of a message. */
function markChatMsgSent(
  chat: Chat | null | undefined,
  sent: Message | null | undefined,
  reply: unknown,
): void {
  const held = chat && sent && findOutgoing(chat.id, sent);
  if (!held) return;
  const { id, clientId, ts, dmLimit } = record(reply);
  confirmMessage(held.message, { id: text(id), clientId: text(clientId), ts: number(ts) });
  keepBelow(held.chat.messages, held.message);
  held.chat.messages = mergeChatMessages(held.chat.messages, []);
  if (typeof dmLimit === 'number') held.chat.dmLimit = dmLimit;
  Store.save();
  if (isOpenChat(held.chat)) render();
}

/** What is still on its way was written later, whatever the two clocks say. */
function keepBelow(messages: readonly Message[], sent: Message): void {
  let { ts } = sent;
  for (const message of messages.slice(messages.indexOf(sent) + 1)) {
    if (!message.local) continue;
    message.ts = Math.max(message.ts, ts + 1);
    ts = message.ts;
  }
}

/**
 * Offers the message for another attempt, and says whether it did: only the reply may be lost, and the
 * message have come back from the server by another way.
 */
export function markFailed(chatId: string, failed: Message): boolean {
  const held = findOutgoing(chatId, failed);
  if (!held || held.message.id) return false;
  Object.assign(held.message, { local: false, uploading: false, failed: true });
  Store.save();
  return true;
}

/** Whatever was on its way when the app ended may have got lost; the server's lists know better. */
export function recoverSendingMessages(): void {
  if (!API.isRemote()) return;
  const stored = Store.get();
  // A chat that was still being opened leads nowhere now.
  stored.chats = stored.chats.filter((chat) => !isTemporary(chat.id));
  for (const { messages } of stored.chats) {
    for (const message of messages) {
      if (message.id || !(message.local || message.uploading)) continue;
      Object.assign(message, { local: false, uploading: false, failed: true });
    }
  }
  Store.save();
}

/** The last attempt of each chat. */
const underway = new Map<string, Promise<unknown>>();

/** Longer than a broken connection needs to come back; a silent one may not hold up the others. */
const PATIENCE = 4000;

/** Messages leave one after another, so that both sides read them in the order of their writing. */
function inTurn(chatId: string, send: () => Promise<unknown>): Promise<unknown> {
  const before = underway.get(chatId);
  const attempt = before ? Promise.race([before, wait(PATIENCE)]).then(send) : send();
  const end = attempt.then(
    () => {},
    () => {},
  );
  underway.set(chatId, end);
  void end.then(() => {
    if (underway.get(chatId) === end) underway.delete(chatId);
  });
  return attempt;
}
