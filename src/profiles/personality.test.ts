import { afterEach, expect, test, vi } from 'vitest';
import { API } from '../core/api';
import { removeKeys, writeKey, writeStored } from '../core/base/storage';
import { Store } from '../core/document/store';
import { bringBackKeys } from '../shell/sync/changing-keys';
import { leaveAccount } from '../shell/sync/leave-account';
import { MBTI_RESULT, mbtiType } from './personality';
import { isMbtiShown, MBTI_SHOWN } from './personality-shown';

vi.stubGlobal('HTMLInputElement', class {});
vi.stubGlobal('document', { getElementById: () => null });
API.mode = 'remote';
afterEach(() => removeKeys(MBTI_RESULT));

/** What the profile and the settings say once this member is signed in. */
function finds(uid: string): [type: string, isShown: boolean] {
  if (Store.get().me.uid !== uid) leaveAccount();
  Store.get().me.uid = uid;
  bringBackKeys();
  return [mbtiType(), isMbtiShown()];
}

const find = (uid: string, type: string) => writeStored(MBTI_RESULT, { type, uid });

test('each member of a phone finds their own type and whether they have hidden it', () => {
  finds('u1');
  find('u1', 'INFP');
  writeKey(MBTI_SHOWN, '0');
  expect(finds('u2')).toEqual(['', true]);
  find('u2', 'ESTJ');
  expect(finds('u1')).toEqual(['INFP', false]);
  writeKey(MBTI_SHOWN, '1');
  expect(finds('u2')).toEqual(['ESTJ', true]);
  expect(finds('u1')).toEqual(['INFP', true]);
});

test.each([
  ['while another was signed in', 'u2'],
  ['while nobody was', ''],
])('what an earlier version has left %s is still their own', (_, present) => {
  Store.get().me.uid = present;
  find('u1', 'INFP');
  writeKey(MBTI_SHOWN, '0');
  bringBackKeys();
  expect(finds('u2')).toEqual(['', true]);
  expect(finds('u1')).toEqual(['INFP', false]);
});

test('what names nobody is of whoever signs in first', () => {
  Store.get().me.uid = '';
  writeStored(MBTI_RESULT, { type: 'INTP' });
  writeKey(MBTI_SHOWN, '0');
  expect([finds('u1'), finds('u2'), finds('u1')]).toEqual([
    ['INTP', false],
    ['', true],
    ['INTP', false],
  ]);
});
