import { beforeEach, expect, test } from 'vitest';
import { blankChat, blankMessage } from '../core/base/blank';
import { Store } from '../core/document/store';
import type { Chat, Message } from '../core/records';
import { ui } from '../shell/state/ui';
import { chatListHTML } from './chat-list';

const chat = (fields: Partial<Chat>, last: Partial<Message> = {}): Chat => ({
  ...blankChat(),
  id: fields.name ?? 'd1',
  messages: [{ ...blankMessage(), uid: 'u2', text: '早', ...last }],
  ...fields,
});

/** Title and preview of each row, as they are read. */
function rows(...chats: Chat[]): string[] {
  Store.get().chats = chats;
  const items = (chatListHTML().lists ?? []).flatMap((one) => one.items);
  return items.map(({ text }) => {
    const main = /<b>.*<\/small>/s.exec(text)?.[0] ?? '';
    return main.replace(/<[^>]*>/g, '').replace(/\s+/g, ' ');
  });
}

beforeEach(() => {
  Store.data = null;
  Store.resetAccount();
  Object.assign(Store.get().me, { uid: 'u1', name: '林汐' });
  ui.search = '';
});

test('pinned chats and the official one come first, then the newest', () => {
  const names = rows(
    chat({ name: '旧', updatedAt: 1 }),
    chat({ name: '新', updatedAt: 9 }),
    chat({ name: '置顶', updatedAt: 2, pinned: true }),
    chat({ name: '官方', updatedAt: 3, official: true }),
    chat({ name: '删了', updatedAt: 10, deleted: true }),
  ).map((row) => row.split(' ')[0]);
  expect(names).toEqual(['官方', '置顶', '新', '旧']);
});

test.each<[preview: string, last: Partial<Message>, chat?: Partial<Chat>]>([
  ['早', {}],
  ['我：早', { uid: 'u1' }],
  ['砚秋：早', { name: '砚秋' }, { type: 'group' }],
  ['[视频]', { video: '/media/v.mp4', text: '看' }],
  ['[动画表情]', { sticker: '/media/s_1.gif', animated: true, text: '' }],
  ['[表情]', { sticker: '/media/s_1.png', text: '' }],
  ['[图片]', { image: '/media/i_1.jpg', text: '' }],
  ['[图片]', { text: '/media/i_1.jpg' }],
  ['晚安[表情]', { text: '晚安[[表情:/media/s_1.png|月亮]]' }],
  ['砚秋 加入了群聊', { uid: 'sys', text: '砚秋 加入了群聊' }, { type: 'group' }],
])('the last message shows as %s', (preview, last, fields) => {
  const mark = fields?.type === 'group' ? '群' : '';
  expect(rows(chat({ name: '名', ...fields }, last))).toEqual([`名${mark} ${preview}`]);
});
