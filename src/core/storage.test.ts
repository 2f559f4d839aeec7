import { expect, test } from 'vitest';
import { readKey, removeKeys, writeKey } from './storage';

test('what a phone without a storage keeps in memory can be forgotten, too', () => {
  writeKey('test.hut.u1', '阿汐');
  writeKey('test.other', '1');
  removeKeys('test.hut.');
  expect([readKey('test.hut.u1'), readKey('test.other')]).toEqual([null, '1']);
});
