import { beforeEach, expect, test, vi } from 'vitest';
import { API } from '../../core/api';
import { HOUR } from '../../core/base/time';
import { Store } from '../../core/document/store';
import { findOlderPost } from './fetch-post';

vi.mock('../page/render');

const NOW = 2_000_000 * HOUR;

/** One an hour, the newest first. Some are hidden from this reader, as those for friends are. */
const posts = Array.from({ length: 5000 }, (_, n) => ({
  id: `p${200_000 - n}`,
  ts: NOW - n * HOUR,
}));
const HIDDEN = ['p196000', 'p196001'];

type Query = { before?: number; limit?: number };
const list = ({ before, limit = 30 }: Query = {}) =>
  posts.filter(({ id, ts }) => !HIDDEN.includes(id) && (!before || ts < before)).slice(0, limit);

const asked = vi.spyOn(API, 'posts');

beforeEach(() => {
  API.mode = 'remote';
  Store.resetAccount();
  asked.mockReset();
});

test.each([
  ['just below the feed', 'p199990', NOW - 10 * HOUR],
  ['of months ago', 'p196500', NOW - 3500 * HOUR],
  ['the very first', 'p195001', NOW - 4999 * HOUR],
  ['hidden: right above it', 'p196000', NOW - 3998 * HOUR],
  ['from before the first', 'p100000', NOW - 4999 * HOUR],
])('an old post is found by its number: %s', async (_, id, ts) => {
  asked.mockImplementation(async (query) => list(query));
  expect(await findOlderPost(id, NOW)).toBe(ts);
  expect(Store.findPost(id)?.id).toBe(
    posts.some((post) => post.id === id && !HIDDEN.includes(id)) ? id : undefined,
  );
  expect(asked.mock.calls.length).toBeLessThan(50);
});

test.each([
  ['is no list', () => ({ error: '' })],
  ['is the newest page again and again', () => list()],
])('an answer that %s does not say that a post is gone', async (_, answer) => {
  asked.mockImplementation(async () => answer());
  await expect(findOlderPost('p196500', NOW)).rejects.toThrow();
});
