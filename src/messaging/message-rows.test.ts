import { beforeEach, expect, test, vi } from 'vitest';
import { blankChat, blankMessage } from '../core/base/blank';
import { DAY, MIN } from '../core/base/time';
import { Store } from '../core/document/store';
import { readMessage } from '../core/readers/read-chat';
import type { Chat, Message } from '../core/records';
import { ui } from '../shell/state/ui';
import { forgetShown, hiddenCount, messageRowsHTML } from './message-rows';

const NOON = new Date(2026, 5, 1, 12).getTime();

beforeEach(() => {
  vi.useFakeTimers({ now: NOON });
  Store.data = null;
  Store.resetAccount();
  delete ui.chatShow;
  forgetShown('d1');
});

const at = (ts: number, given: Partial<Message> = {}): Message => {
  return { ...blankMessage(), id: `s${ts}`, uid: 'u2', text: '在吗', ts, ...given };
};
const chatOf = (messages: Message[]): Chat => ({ ...blankChat(), id: 'd1', peer: 'u2', messages });
const rowsOf = (chat: Chat) => messageRowsHTML(chat).lists?.[0]?.items ?? [];

test('days and longer pauses are told between the messages', () => {
  const times = [NOON - DAY, NOON - 20 * MIN, NOON - 16 * MIN, NOON - 10 * MIN].map((ts) => at(ts));
  const told = rowsOf(chatOf(times)).map(({ text }) => text.match(/chat-date">(.*)</)?.[1] ?? '');
  expect(told).toEqual(['昨天 12:00', '', '今天 11:40', '', '', '11:50', '']);
});

test('no stranger can date or lengthen a message out of the page', () => {
  const strange = readMessage({ id: 's1', uid: 'u2', ts: 1e300, text: '♞Ж漢'.repeat(7000) });
  const rows = rowsOf(chatOf(strange ? [strange] : []));
  const page = rows.map(({ text }) => text).join('');
  expect(page).not.toContain('NaN');
  expect(page.length).toBeLessThan(4000);
});

test('one face stands for all that its member says in a row', () => {
  // One's own bubbles bear no name until the server lists them.
  const own: Record<number, Partial<Message>> = {
    2: { uid: 'me' },
    3: { uid: 'me', name: '林汐' },
  };
  const times = [0, 1, 2, 3, 4, 11].map((minute) => NOON + minute * MIN);
  const messages = times.map((ts, i) => at(ts, own[i]));
  const faces = rowsOf(chatOf(messages)).map(({ text }) => text.includes('class="avatar'));
  // The first row tells the day, the last but one the time after a pause.
  expect(faces).toEqual([false, true, false, true, false, true, false, true]);
});

test('new messages join at the end and push nothing away; a new visit begins with the newest', () => {
  const all = Array.from({ length: 200 }, (_, i) => at(NOON + i));
  const chat = chatOf(all.slice(0, 190));
  const first = rowsOf(chat)[1]?.key;
  expect(hiddenCount(chat)).toBe(160);
  chat.messages = all;
  expect(rowsOf(chat)[1]?.key).toBe(first);
  // The history brings older ones.
  chat.messages = [at(1), at(2), ...all];
  expect(rowsOf(chat)[1]?.key).toBe(first);
  forgetShown('d1');
  expect(hiddenCount(chat)).toBe(172);
});

test.each<[string, Partial<Message>, RegExp, RegExp]>([
  ['the address of a picture as text', { text: '/media/a_1.png' }, /msg-img-box/, /bubble/],
  ['a picture with words', { image: '/media/a.jpg', text: '看' }, /msg-img-box.*bubble/s, /retry/],
  ['a sticker', { text: '', sticker: '/media/s_1.png' }, /msg-sticker-card/, /bubble/],
  ['nothing that this version knows', { text: '' }, /暂不支持的消息/, /retry/],
  ['nothing, not sent', { uid: 'me', text: '', failed: true }, /未发送 · 重试/, /bubble/],
  ['a line of the system', { uid: 'sys', text: '小满 加入了群聊' }, /sys-text/, /data-hold/],
  ['words that look like markup', { text: '<b data-act="send">' }, /&lt;b data-act/, /<b data-act/],
])('a message that holds %s', (_, given, shown, missing) => {
  const row = rowsOf(chatOf([at(NOON, given)]))[1]?.text;
  expect(row).toMatch(shown);
  expect(row).not.toMatch(missing);
});
