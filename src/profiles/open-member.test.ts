import { expect, test, vi } from 'vitest';
import { API } from '../core/api';
import { Store } from '../core/document/store';
import { isFollowing, isMutual } from '../shell/members/follow-state';
import { noteRelation } from '../shell/sync/relation';
import { fetchMember, isUnread, openMember } from './open-member';

vi.mock('../shell/page/navigate');
vi.mock('../shell/frame/overlay');
vi.mock('../shell/page/render');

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

test('an opened profile tells what another phone of the account has changed, unless this one did since', async () => {
  API.mode = 'remote';
  Store.resetAccount();
  const answer = vi.spyOn(API, 'user').mockResolvedValue({ uid: 'u2', follow: false });
  noteRelation('u2', { follow: true });
  await fetchMember('u2');
  expect(isFollowing('u2')).toBe(false);

  answer.mockImplementationOnce(async () => {
    noteRelation('u2', { follow: true });
    return { uid: 'u2', follow: false };
  });
  await fetchMember('u2');
  expect(isFollowing('u2')).toBe(true);
  expect(Store.user('u2').follow, "the member's own record").toBe(true);
});

test('the official team stays a friend when its own record does not say so', async () => {
  API.mode = 'remote';
  Store.resetAccount();
  noteRelation('official', { follow: true, mutual: true });
  vi.spyOn(API, 'user').mockResolvedValue({ uid: 'official', follow: false, mutual: false });
  await fetchMember('official');
  expect(isMutual('official')).toBe(true);
});
