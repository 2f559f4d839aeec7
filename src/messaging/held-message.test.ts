import { expect, test } from 'vitest';
import { blankChat, blankMessage } from '../core/base/blank';
import type { Message } from '../core/records';
import { heldMessage, holdMessage } from './held-message';

const said = (text: string, more: Partial<Message>): Message => ({
  ...blankMessage(),
  ...more,
  text,
});
const first = said('一', { id: 'm1' });
const second = said('二', { clientId: 'c2', ts: 8 });
const third = said('三', { ts: 7 });

test.each<[string, Message[], string | undefined]>([
  ['nothing moved', [first, second, third], '二'],
  ['an older one went', [second, third], '二'],
  ['an older one came', [said('零', { id: 'm0' }), first, second, third], '二'],
  ['the server answered', [first, { ...second, id: 'm2', ts: 9 }, third], '二'],
  ['it was recalled', [first, third], undefined],
])('the message under the finger: %s', (_, messages, found) => {
  const mark = holdMessage('d1', second, 1).text;
  const [index = '', name = ''] = /data-hold="msg\|d1\|(\d)\|(\w+)"/.exec(mark)?.slice(1) ?? [];
  expect(heldMessage({ ...blankChat(), messages }, index, name)?.text).toBe(found);
});
