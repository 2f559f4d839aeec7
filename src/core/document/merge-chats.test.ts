import { beforeEach, expect, test, vi } from 'vitest';
import { blankChat, blankMessage } from '../base/blank';
import type { Chat, Message } from '../records';
import { chooseForChat } from './chat-choices';
import { chatSig, mergeChats } from './merge-chats';
import { Store } from './store';

const closed = { openChat: null, readAt: {} };

/** A direct chat as the server lists it. */
const sent = (fields: object = {}) => ({ id: 'd1', type: 'direct', peer: 'u2', ...fields });
const stored = (fields: Partial<Chat> = {}): Chat => ({
  ...blankChat(),
  id: 'd1',
  peer: 'u2',
  ...fields,
});
const message = (fields: Partial<Message>): Message => ({
  ...blankMessage(),
  uid: 'u2',
  ...fields,
});

beforeEach(() => {
  Store.data = null;
  Store.resetAccount();
  Store.get().me.uid = 'u1';
});

test.each<[string, object, Partial<Chat>, number | undefined, number]>([
  ['the server counts', { unread: 3 }, { unread: 1 }, undefined, 3],
  ['the server does not say', {}, { unread: 1 }, undefined, 1],
  ['read here after the last message', { unread: 3, messages: [{ ts: 50 }] }, {}, 50, 0],
  ['read here before it', { unread: 3, messages: [{ ts: 50 }] }, {}, 49, 3],
  [
    'a newer message was pushed',
    { unread: 0, messages: [{ id: 's1', ts: 50 }] },
    { unread: 1, messages: [message({ id: 's2', ts: 60 })] },
    50,
    1,
  ],
  [
    'one was missed before the last was pushed',
    { unread: 2, messages: [{ id: 's2', ts: 60 }] },
    { unread: 1, messages: [message({ id: 's2', ts: 60 })] },
    undefined,
    2,
  ],
])('unread messages: %s', (_, list, known, readAt, unread) => {
  const reading = { openChat: null, readAt: readAt === undefined ? {} : { d1: readAt } };
  expect(mergeChats([sent(list)], [stored(known)], reading)[0]?.unread).toBe(unread);
});

test('a chat is not complete any more when the list begins with something new', () => {
  // The last one was pushed when the line had come back.
  const known = [1, 2, 3, 9].map((ts) => message({ id: `s${ts}`, ts }));
  const complete = (...ids: number[]) => {
    const list = [sent({ messages: ids.map((ts) => ({ id: `s${ts}`, uid: 'u2', ts })) })];
    const chat = stored({ messages: known, historyLoaded: true });
    return mergeChats(list, [chat], closed)[0]?.historyLoaded;
  };
  expect(complete(3, 9, 10)).toBe(true);
  expect(complete(7, 8, 9)).toBe(false);
});

test('the list decides which chats there are, and nobody talks to themselves', () => {
  const list = [
    sent(),
    sent({ id: 'own', peer: '1' }),
    sent({ id: 'nobody', peer: '' }),
    { id: 'g1', type: 'group' },
    'broken',
  ];
  const known = stored({ unread: 2 });
  const chats = mergeChats(
    [...list, sent()],
    [stored({ id: 'tmp_u9', peer: 'u9' }), known],
    closed,
  );
  expect(chats.map((chat) => chat.id)).toEqual(['d1', 'g1']);
  // Whoever holds it, such as an open page, sees what is new.
  expect(chats[0]).toBe(known);
});

test('pinned and muted chats stay so, whatever the list says', () => {
  const chat = stored();
  chooseForChat(chat, { pinned: true });
  const [merged] = mergeChats([sent({ pinned: false, muted: true })], [chat], closed);
  expect(merged).toMatchObject({ pinned: true, muted: true });
});

test('an excerpt waits while the whole history of the open chat is loading', () => {
  vi.useFakeTimers({ now: 100_000 });
  const open = { openChat: 'd1', readAt: {} };
  const chat = stored({
    messages: [message({ id: 's1', ts: 1 })],
    historyPending: true,
    historyPendingAt: 70_001,
  });
  const list = [sent({ messages: [{ id: 's2', uid: 'u2', ts: 2 }] })];
  const count = (reading: typeof open | typeof closed) =>
    mergeChats(list, [chat], reading)[0]?.messages.length;
  expect(count(open)).toBe(1);
  expect(count(closed)).toBe(2);
  vi.advanceTimersByTime(1);
  expect(count(open)).toBe(2);
  vi.useRealTimers();
});

test('a long chat is shortened once nobody reads it', () => {
  const failed = message({ uid: 'me', clientId: 'c1', failed: true });
  const messages = Array.from({ length: 400 }, (_, i) => message({ id: `s${i}`, ts: i + 1 }));
  const chat = stored({ messages: [failed, ...messages] });
  const count = (openChat: string | null) =>
    mergeChats([sent()], [chat], { openChat, readAt: {} })[0]?.messages.length;
  expect(count('d1')).toBe(401);
  expect(count(null)).toBe(301);
});

test('a list without news leaves the messages as they are', () => {
  const chat = stored({ messages: [message({ id: 's1', ts: 1, text: '早' })] });
  const [merged] = mergeChats(
    [sent({ name: '新名', messages: [{ id: 's1', uid: 'u2', ts: 1, text: '早' }] })],
    [chat],
    closed,
  );
  expect(merged?.messages).toBe(chat.messages);
});

test('the signature of the list follows what it can show', () => {
  const list = [sent({ unread: 1, messages: [{ text: '早', ts: 1 }] })];
  const changed = (fields: object) => chatSig([{ ...list[0], ...fields }]) !== chatSig(list);
  expect(changed({ unread: 2 })).toBe(true);
  expect(changed({ peerPhoto: '/media/i_1' })).toBe(true);
  expect(
    changed({
      messages: [
        { text: '早', ts: 1 },
        { text: '', ts: 2 },
      ],
    }),
  ).toBe(true);
  expect(changed({ deleted: true })).toBe(true);
  expect(changed({ muted: true })).toBe(false);
  expect([chatSig([]), chatSig(null)]).toEqual(['', '']);
});
