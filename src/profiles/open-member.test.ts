import { expect, test, vi } from 'vitest';
import { API } from '../core/api';
import { Store } from '../core/store';
import { fetchMember, isUnread, openMember } from './open-member';

vi.mock('../shell/navigate');
vi.mock('../shell/overlay');
vi.mock('../shell/render');

test('a member who could be read after all is not said to be out of reach', async () => {
  API.mode = 'remote';
  Store.resetAccount();
  const answer = vi.spyOn(API, 'user').mockRejectedValueOnce(new Error('offline'));
  openMember('u2');
  await vi.waitFor(() => expect(isUnread('u2')).toBe(true));
  // Whoever taps the level asks for the member anew.
  answer.mockResolvedValue({ uid: 'u2', name: '砚秋', posts: [] });
  expect(await fetchMember('u2')).toMatchObject({ name: '砚秋' });
  expect(isUnread('u2')).toBe(false);
});
