import { expect, test, vi } from 'vitest';
import { API } from '../../core/api';
import { DAY } from '../../core/base/time';
import { sanctionOf } from './books';

vi.mock('../../shell/page/render');

const at = Date.now();
const ME = { uid: 'u1', banned: false, muteUntil: 0, securityScore: 80, photo: '' };
const mutedFor = (days: number) => ({ ...ME, muteUntil: at + days * DAY, securityScore: 70 });

test.each([
  ['a warning', 'warn', ME, { ...ME, securityScore: 70 }, true],
  ['a mute is no warning', 'warn', ME, mutedFor(7), false],
  [
    'no points are left to take',
    'warn',
    { ...ME, securityScore: 0 },
    { ...ME, securityScore: 0 },
    false,
  ],
  ['a mute for a week', 'mute 168', ME, mutedFor(7), true],
  ['a mute for ever', 'mute -1', ME, mutedFor(3650), true],
  ['a week is not for ever', 'mute -1', ME, mutedFor(7), false],
])('whether a penalty has arrived: %s', async (_, what, before, now, isFound) => {
  vi.spyOn(API, 'user').mockResolvedValue(now);
  const attempt = { at, until: at, what, before: JSON.stringify(before) };
  expect((await sanctionOf('u1').look(attempt)) !== null).toBe(isFound);
});
