import { beforeEach, expect, test } from 'vitest';
import { blankChat, blankPost } from '../../core/base/blank';
import { DAY } from '../../core/base/time';
import { emptySeed } from '../../core/document/seed';
import { Store } from '../../core/document/store';
import type { Chat, Comment, Post } from '../../core/records';
import { markCommunitySeen } from '../state/community-read';
import { newUi, ui } from '../state/ui';
import { tabsHTML } from './tabbar';

beforeEach(() => {
  Object.assign(ui, newUi(), { view: 'messages' });
  Store.data = emptySeed();
  Store.get().me.uid = 'u7';
});

/** The number on a tab, or what its dot stands for. */
function badge(tab: 'messages' | 'community'): string {
  const button = tabsHTML()
    .text.split('</button>')
    .find((one) => one.includes(`data-id="${tab}"`));
  const [, label, count] =
    /tab-badge(?:[^>]*aria-label="([^"]+)")?[^>]*>([^<]*)/.exec(button ?? '') ?? [];
  return label || count || '';
}

const MUTED = '免打扰会话有新消息';

test.each<[string, Partial<Chat>[], string]>([
  ['nothing', [{}], ''],
  ['a few', [{ unread: 3 }, { unread: 4 }], '7'],
  ['very many', [{ unread: 150 }], '99+'],
  ['in muted chats only', [{ unread: 5, muted: true }], MUTED],
  ['in both', [{ unread: 5, muted: true }, { unread: 1 }], '1'],
])('unread messages: %s', (_, chats, shown) => {
  Store.get().chats = chats.map((chat) => ({ ...blankChat(), ...chat }));
  expect(badge('messages')).toBe(shown);
  ui.guest = true;
  expect(badge('messages')).toBe('');
});

const NEWS = '社区有新动态';
const comment = (uid: string, ts: number): Comment => ({ uid, ts, name: '', text: '' });

test.each<[string, number, Partial<Post>, string]>([
  ['somebody posts', 100, { uid: '8', ts: 101 }, NEWS],
  ['it was there before', 100, { uid: '8', ts: 100 }, ''],
  ['one posts oneself', 100, { uid: '7', ts: 101 }, ''],
  ['somebody comments', 100, { uid: 'u7', ts: 50, comments: [comment('8', 101)] }, NEWS],
  ['one comments oneself', 100, { uid: '8', ts: 50, comments: [comment('u7', 101)] }, ''],
  ['somebody likes an old post', 100, { uid: 'u7', ts: 50, likeUnread: 1 }, NEWS],
])('news of the community: %s', (_, communityReadAt, post, shown) => {
  const stored = Store.get();
  stored.posts = [{ ...blankPost(), ...post }];
  stored.settings.communityReadAt = communityReadAt;
  expect(badge('community')).toBe(shown);
});

test.each([
  ['at a first start', 0],
  ['after a clock that was a year ahead', Date.now() + 365 * DAY],
])('old posts are known %s, and the next one is news', (_, communityReadAt) => {
  const { posts, settings } = Store.get();
  settings.communityReadAt = communityReadAt;
  expect(badge('community')).toBe('');
  posts.push({ ...blankPost(), uid: '8', ts: 100 });
  expect(badge('community')).toBe('');
  posts.push({ ...blankPost(), uid: '8', ts: 101 });
  expect(badge('community')).toBe(NEWS);
});

test('what a server ahead of this phone stamped is read once it was seen', () => {
  const stored = Store.get();
  stored.settings.communityReadAt = Date.now();
  stored.posts = [{ ...blankPost(), uid: '8', ts: Date.now() + 60_000, likeUnread: 2 }];
  expect(badge('community')).toBe(NEWS);
  markCommunitySeen();
  expect(badge('community')).toBe('');
  // Whoever signs in again waits for the posts.
  const known = stored.posts;
  stored.posts = [];
  expect(badge('community')).toBe('');
  stored.posts = [...known, { ...blankPost(), uid: '8', ts: Date.now() + 120_000 }];
  expect(badge('community')).toBe(NEWS);
});

test('the theme chooses the middle tab, and a forced update leaves only the community', () => {
  const labels = (): string[] => tabsHTML().text.match(/(?<=<span>)[^<]+/g) ?? [];
  expect(labels()).toEqual(['消息', '社区', '互动', '我的', '福利']);
  Store.get().settings.uiTheme = 'default';
  expect(labels()).toEqual(['消息', '社区', '发帖', '我的', '福利']);
  ui.forceUpdate = true;
  expect(labels()).toEqual(['社区（仅浏览）']);
});
