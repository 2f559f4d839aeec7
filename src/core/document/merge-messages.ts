import type { Message } from '../records';
import { KIND_NAMES, mediaOf } from '../rules/message-kinds';

/**
 * One message reaches this phone by many ways: as the bubble drawn while sending, in the reply to it,
 * as a pushed event, in the history and in every list of chats. Whatever comes first, one copy stays.
 * Copies know each other by the id this phone gave the message, or by the server's.
 */

/** Names a message. A message that this phone sent keeps its name from the first tap on. */
export function messageKey(message: Message): string {
  if (message.clientId) return `cid|${message.clientId}`;
  if (message.id) return `id|${message.id}`;
  const { ts, text, image, video } = message;
  return [senderOf(message), ts, text, image, video].join('|');
}

/** Made once for each message and sent with every attempt to deliver it. */
export function newClientId(): string {
  const digit = () => Math.floor(Math.random() * 36).toString(36);
  return `c${Date.now().toString(36)}${Array.from({ length: 8 }, digit).join('')}`;
}

/**
 * All messages of both lists, oldest first. Of two copies the later one stays, completed by what only
 * the earlier one had. A message without a copy stays the very same record, so that whoever is
 * sending it can still mark it.
 */
export function mergeChatMessages(
  stored: readonly Message[],
  listed: readonly Message[],
): Message[] {
  const merged: (Message | null)[] = [];
  const places = new Map<string, number>();
  for (const list of [stored, listed]) {
    for (const message of list) {
      const key = messageKey(message);
      const idKey = `id|${message.id}`;
      // A copy that knows both ids can bring two together that knew one each.
      const sameKey = places.get(key);
      const sameId = message.id ? places.get(idKey) : undefined;
      const place = sameKey ?? sameId ?? merged.length;
      let copy = message;
      if (sameKey !== undefined) copy = completed(copy, merged[sameKey]);
      if (sameId !== undefined && sameId !== sameKey) {
        copy = completed(copy, merged[sameId]);
        merged[sameId] = null;
      }
      merged[place] = copy;
      places.set(key, place);
      if (message.id) places.set(idKey, place);
    }
  }
  return merged.filter((message) => message !== null).sort((a, b) => a.ts - b.ts);
}

function completed(copy: Message, earlier: Message | null | undefined): Message {
  // A system line that stands in for a recalled message must not bring its content back.
  if (!earlier || copy.uid === 'sys') return copy;
  // Nor may a list that left the server before the recall.
  if (earlier.uid === 'sys') return earlier;
  const { id, clientId, text } = earlier;
  const missing: Partial<Message> = {
    ...(!copy.id && id && { id }),
    ...(!copy.clientId && clientId && { clientId }),
    ...(!copy.text && text && { text }),
  };
  for (const kind of KIND_NAMES) {
    if (!copy[kind] && earlier[kind]) Object.assign(missing, mediaOf(earlier, kind));
  }
  return Object.keys(missing).length ? { ...copy, ...missing } : copy;
}

/**
 * Whether the chat already holds everything the list says, so that a merge would change nothing. Most
 * lists of chats bring news of one; this spares the long walk through all the others.
 */
export function holdsAll(stored: readonly Message[], listed: readonly Message[]): boolean {
  return listed.every((copy) => {
    const held = copy.id && stored.findLast((one) => one.id === copy.id);
    if (!held || isUnsent(held)) return false;
    // An empty field of the list says nothing: a merge would fill it from the stored copy.
    return Object.entries(copy).every(
      ([name, value]) => !value || held[name as keyof Message] === value,
    );
  });
}

/** How long the same content from the same sender can still be one message with two times. */
const SAME_CONTENT = 300_000;

/** The stored copy of a message that was pushed, if there is one. */
export function findCopy(messages: readonly Message[], pushed: Message): Message | undefined {
  const known = messages.find(
    (one) =>
      (pushed.clientId && one.clientId === pushed.clientId) || (pushed.id && one.id === pushed.id),
  );
  if (known || pushed.clientId) return known;
  // Two messages that the server has named are two, however alike: members do say "好" twice.
  const isSettled = (one: Message) => one.id && (pushed.id || senderOf(one) === 'me');
  const alike = messages.filter((one) => !isSettled(one) && isAlike(one, pushed));
  return nearest(alike, pushed.ts, SAME_CONTENT);
}

/** What the server says of a message that this phone sent. */
export interface Confirmation {
  id?: string;
  clientId?: string;
  ts?: number;
}

export function confirmMessage(message: Message, { id, clientId, ts }: Confirmation): void {
  if (id) message.id = id;
  if (clientId) message.clientId = clientId;
  if (ts) message.ts = ts;
  message.local = false;
  message.failed = false;
  message.sentAt = Date.now();
}

/** For a plain text the time is shorter: members may well repeat themselves. */
const SAME_TEXT = 12_000;

/**
 * The merged messages without the bubbles that the server lists as messages of its own: neither side
 * named them for the other, so the merge could not bring them together.
 */
export function withoutDelivered(merged: Message[], listed: readonly Message[]): Message[] {
  const waiting = merged.filter((one) => !one.id && (isUnsent(one) || one.sentAt));
  if (!waiting.length) return merged;
  const unclaimed = new Set(listed.filter((one) => one.id && !one.clientId));
  const delivered = new Set<Message>();
  for (const bubble of waiting) {
    // Stickers lie on the server already, and the same one may be sent twice.
    const isUpload = KIND_NAMES.some((kind) => kind !== 'sticker' && bubble[kind]);
    if (!isUpload && bubble.clientId) continue;
    const copies = [...unclaimed].filter((one) => isAlike(one, bubble));
    const copy = nearest(copies, bubble.ts, isUpload ? SAME_CONTENT : SAME_TEXT);
    if (!copy) continue;
    unclaimed.delete(copy);
    delivered.add(bubble);
  }
  return delivered.size ? merged.filter((one) => !delivered.has(one)) : merged;
}

/**
 * What of a long chat is worth keeping on the phone: the newest messages, and every one that the
 * server does not have.
 */
export function newestMessages(messages: Message[], count: number): Message[] {
  const first = messages.length - count;
  return first > 0 ? messages.filter((one, i) => i >= first || isUnsent(one)) : messages;
}

/** Only this phone has it. */
export function isUnsent({ local, failed, uploading }: Message): boolean {
  return Boolean(local || failed || uploading);
}

function isAlike(a: Message, b: Message): boolean {
  return (
    senderOf(a) === senderOf(b) &&
    a.text === b.text &&
    KIND_NAMES.every((kind) => a[kind] === b[kind])
  );
}

function senderOf(message: Message): string {
  return message.mine ? 'me' : message.uid;
}

function nearest(messages: readonly Message[], ts: number, within: number): Message | undefined {
  const distance = (message: Message) => Math.abs(message.ts - ts);
  return messages
    .filter((message) => distance(message) < within)
    .sort((a, b) => distance(a) - distance(b))[0];
}
