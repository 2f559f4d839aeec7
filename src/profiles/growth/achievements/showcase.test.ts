import { expect, test } from 'vitest';
import type { Achievement } from '../../../core/records';
import { shownKeys, withToggled } from './showcase';

const list: Achievement[] = [
  ...['a', 'b', 'c', 'd'].map((key) => ({ key, got: true })),
  { key: 'off', got: true, on: false },
  { key: 'open', got: false },
];

test.each<[string, Record<string, boolean>, string, string]>([
  ['the first three stand there by themselves', {}, 'a', 'bc'],
  ['a fourth drops the first', {}, 'd', 'bcd'],
  ['one that the record hides can be shown', { a: false, b: false }, 'off', 'cdoff'],
  ['a word of the own counts before the record', { off: true, a: false, b: false }, 'c', 'doff'],
  ['what is marked beyond three is not shown', { a: true, b: true, c: true, d: true }, 'b', 'ac'],
])('achievements on the profile: %s', (_, chosen, tapped, shown) => {
  const after = withToggled(list, chosen, tapped);
  expect(shownKeys(list, after).join('')).toBe(shown);
  expect(Object.keys(after)).toEqual(['a', 'b', 'c', 'd', 'off']);
});
