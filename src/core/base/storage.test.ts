import { expect, test } from 'vitest';
import { readKey, removeKeys, writeKey } from './storage';

test('what a phone without a storage keeps in memory can be forgotten, too', () => {
  writeKey('qnl.zhiri.u1', '阿汐');
  writeKey('qnl.onlyHere', '1');
  removeKeys('qnl.zhiri.');
  expect([readKey('qnl.zhiri.u1'), readKey('qnl.onlyHere')]).toEqual([null, '1']);
});
