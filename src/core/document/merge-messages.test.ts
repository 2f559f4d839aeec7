/*
 * Holds the merging of message copies to its rules, first with random lists in which a record
 * knows its client id, its server id or both, then with small fixed records. Two helpers fill up a
 * whole message, so a test spells out just the fields that matter to it. Where the same object has
 * to survive, the checks compare by identity. The tests share no changing state and can run in any
 * order.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { blankMessage } from '../base/blank';
import type { Message } from '../records';
import {
  findCopy,
  holdsAll,
  mergeChatMessages,
  messageKey,
  newClientId,
  newestMessages,
  withoutDelivered,
} from './merge-messages';

const message = (fields: Partial<Message> = {}): Message => ({
  ...blankMessage(),
  uid: 'u1',
  ...fields,
});
/**
 * The uid 'me' is what senderOf gives for own messages, so these can be matched by content with a
 * server copy from the same sender.
 */
const mine = (fields: Partial<Message>) => message({ uid: 'me', ...fields });

/** A few messages and the copies of them that exist on both sides, some knowing one id only. */
const messages = fc.array(
  fc.record({ n: fc.nat(12), knows: fc.constantFrom('client', 'server', 'both') }).map((copy) =>
    message({
      text: `第 ${copy.n} 句`,
      clientId: copy.knows === 'server' ? '' : `c${copy.n}`,
      id: copy.knows === 'client' ? '' : `s${copy.n}`,
      ts: copy.n,
    }),
  ),
  { maxLength: 30 },
);

// A copy that knows just c3 and one that knows just s3 stay two records with the same text until a
// copy with both ids arrives. Doubles are therefore looked for by id, not by text.
test('a merge loses no message, doubles none and is stable', () => {
  fc.assert(
    fc.property(messages, messages, (stored, listed) => {
      const merged = mergeChatMessages(stored, listed);
      const texts = merged.map((one) => one.text);
      expect(new Set(texts)).toEqual(new Set([...stored, ...listed].map((one) => one.text)));
      expect(merged.map((one) => one.ts)).toEqual(
        merged.map((one) => one.ts).sort((a, b) => a - b),
      );
      expect(mergeChatMessages(merged, [])).toEqual(merged);
      expect(mergeChatMessages(merged, listed).length).toBe(merged.length);
      // Blank ids are filtered out first, because several records may lack the same id without
      // being doubles.
      for (const key of ['id', 'clientId'] as const) {
        const ids = merged.map((one) => one[key]).filter(Boolean);
        expect(new Set(ids).size).toBe(ids.length);
      }
    }),
  );
});

test('the reply, the event and the list of one message leave one confirmed copy in any order', () => {
  const bubble = mine({ clientId: 'c1', text: '晚安', ts: 100, local: true });
  const event = mine({ id: 's1', text: '晚安', ts: 140 });
  const listed = mine({ id: 's1', clientId: 'c1', text: '晚安', ts: 140 });
  for (const order of [
    [bubble, event, listed],
    [event, bubble, listed],
    [bubble, listed, event],
  ]) {
    // Each arrival is a merge of its own, so the places have to be found again from the ids that
    // the merged records carry. With the event first, s1 and c1 stand apart until the listed copy
    // joins them.
    const merged = order.reduce<Message[]>((all, one) => mergeChatMessages(all, [one]), []);
    // The bubble's local flag must be gone: an earlier copy hands on its ids, text and media, and
    // no sending state.
    expect(merged).toEqual([{ ...listed }]);
  }
});

test('a server copy keeps the media that only this phone still has', () => {
  const stored = message({ id: 's1', image: '/media/i_1', sticker: '/media/s_1', animated: true });
  const [merged] = mergeChatMessages([stored], [message({ id: 's1', text: '看' })]);
  expect(merged).toMatchObject({ text: '看', image: '/media/i_1', animated: true });
  const recalled = message({ id: 's1', uid: 'sys', text: '对方撤回了一条消息' });
  // The uid 'sys' stops the filling up, so the image of the stored copy does not return with the
  // recall line.
  expect(mergeChatMessages([stored], [recalled])).toEqual([recalled]);
  // A list may have left the server before.
  expect(mergeChatMessages([recalled], [stored])).toEqual([recalled]);
});

test('a message without a copy stays the record that its sender holds', () => {
  const bubble = mine({ clientId: 'c2', ts: 5, local: true });
  const merged = mergeChatMessages([bubble], [message({ id: 's9', ts: 1 })]);
  // Equality would not do here: a spread copy would pass it, yet marks set on the bubble would no
  // longer reach the list.
  expect(merged[1]).toBe(bubble);
});

// A shared id decides before sender or text is looked at, so the first row matches although the
// uids differ. Without one, the content must be alike and the times less than 300,000 ms apart: a
// distance of exactly 300,000 is already too far.
test.each<[string, Partial<Message>, Partial<Message>, boolean]>([
  ['the same client id', { clientId: 'c1', uid: 'me' }, { clientId: 'c1', id: 's1' }, true],
  ['the same server id', { id: 's1' }, { id: 's1', text: '变了' }, true],
  ['own, not confirmed yet', { uid: 'me', text: '好' }, { uid: 'me', text: '好', id: 's1' }, true],
  [
    'own, long ago',
    { uid: 'me', text: '好' },
    { uid: 'me', text: '好', id: 's1', ts: 300_000 },
    false,
  ],
  ['"好" twice by a member', { id: 's1', text: '好' }, { id: 's2', text: '好' }, false],
  ['two stickers', { id: 's1', sticker: 'a' }, { sticker: 'b' }, false],
  ['two members', { text: '好' }, { text: '好', uid: 'u2' }, false],
])('a pushed message and its stored copy: %s', (_, stored, pushed, same) => {
  const known = message(stored);
  expect(findCopy([known], message(pushed))).toBe(same ? known : undefined);
});

test('a bubble without any id counts as delivered when the server lists its text', () => {
  const bubble = mine({ text: '好', ts: 1000, local: true });
  const near = mine({ id: 's1', text: '好', ts: 12_999 });
  const far = mine({ id: 's2', text: '好', ts: 13_000 });
  // The bubble's key is made of sender, time and text, so the merge leaves it beside the listed
  // copy, and withoutDelivered has to pair the two.
  const merge = (...listed: Message[]) =>
    withoutDelivered(mergeChatMessages([bubble], listed), listed);
  // 12,999 − 1,000 is 11,999 ms, just inside the limit of 12,000 for plain text. The next case
  // lies exactly on the limit and keeps both.
  expect(merge(near)).toEqual([near]);
  expect(merge(far)).toEqual([bubble, far]);
  // A text bubble with a client id is not paired by content, even at a distance of 11,999 ms,
  // since its id can identify the server's copy.
  const named = mine({ clientId: 'c3', text: '好', ts: 1000, failed: true });
  expect(withoutDelivered([named, near], [near])).toEqual([named, near]);
});

test('a list without news is known as such', () => {
  const stored = [1, 2, 3].map((ts) => message({ id: `s${ts}`, ts, image: '/media/i_1' }));
  const listed = message({ id: 's2', ts: 2 });
  // The listed copy has no image, and an empty field is no news, so the stored image does not
  // count as a difference.
  expect(holdsAll(stored, [listed])).toBe(true);
  expect(holdsAll(stored, [listed, message({ id: 's4' })])).toBe(false);
  expect(holdsAll(stored, [{ ...listed, uid: 'sys', text: '撤回了一条消息' }])).toBe(false);
  // A failed record is turned down before its fields are compared: a merge would still replace it
  // with the confirmed copy.
  expect(holdsAll([mine({ id: 's2', ts: 2, failed: true })], [listed])).toBe(false);
});

test('a long chat keeps its newest messages and all that are not delivered', () => {
  const failed = mine({ text: '没发出去', failed: true });
  const chat = [failed, ...[1, 2, 3, 4].map((ts) => message({ id: `s${ts}`, ts }))];
  // Five messages less two make index 3 the first to keep. The failed one at index 0 has the blank
  // time 0 and stays because it is unsent.
  expect(newestMessages(chat, 2).map((one) => one.ts)).toEqual([0, 3, 4]);
  expect(newestMessages(chat, 5)).toBe(chat);
});

test('a client id is new every time and names the message', () => {
  const ids = Array.from({ length: 200 }, newClientId);
  expect(new Set(ids).size).toBe(200);
  // The c is followed by the time in base 36, now eight digits long, and eight random digits,
  // which makes the sixteen asked for here.
  expect(ids.every((id) => /^c[\da-z]{16,}$/.test(id))).toBe(true);
  // The client id goes first, so the key does not change when the server id becomes known.
  expect(messageKey(mine({ clientId: 'c1', id: 's1' }))).toBe('cid|c1');
});
