import { blankMessage } from '../core/base/blank';
import { pick } from '../core/base/text';
import { Store } from '../core/document/store';
import type { Chat } from '../core/records';
import { renderQuietly } from '../shell/page/render';
import { isOpenChat } from '../shell/state/where';
import { notifyNew } from './notify';

/** Stands in where a record names nobody. */
const SOMEBODY = 'u_demo1';

const typing = new Set<string>();

export function isTyping(chatId: string): boolean {
  return typing.has(chatId);
}

/** Somebody in the demonstration writes back. */
export function scheduleReply(chat: Chat): void {
  setTimeout(
    () => {
      typing.add(chat.id);
      if (isOpenChat(chat)) renderQuietly();
      setTimeout(reply, 1000, chat.id);
    },
    800 + Math.random() * 700,
  );
}

async function reply(chatId: string): Promise<void> {
  // Only the demonstration needs them.
  const { answerIn } = await import('./demo-lines');
  typing.delete(chatId);
  const chat = Store.findChat(chatId);
  if (!chat) return;
  const text = answerIn(chatId);
  Store.appendMessage(chatId, { ...blankMessage(), uid: senderIn(chat), text, ts: Date.now() });
  chat.deleted = false;
  if (!isOpenChat(chat)) chat.unread++;
  Store.save();
  notifyNew(chat, text);
  renderQuietly();
}

function senderIn({ type, peer, membersList }: Chat): string {
  if (type === 'direct') return peer || SOMEBODY;
  return pick((membersList ?? []).filter((uid) => uid !== 'me')) ?? SOMEBODY;
}
