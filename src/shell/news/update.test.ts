/*
 * Compares each pair in both orders.
 */
import { expect, test } from 'vitest';
import { versionCmp } from './update';

test.each([
  ['1.2.1.32', '1.2.1.4', 1],
  ['1.2', '1.2.0', 0],
  ['1.1.01', '1.1.1', 0],
  ['v1.3', 'V1.2.9', 1],
  ['1.2.1-sv', '1.2.1', 0],
  ['1.2.1', '1.2.1+3', -1],
  ['', '0.0.1', -1],
])('%s against %s', (a, b, result) => {
  expect(versionCmp(a, b)).toBe(result);
  // toBe tells -0 from 0, so an equal pair must not be negated.
  expect(versionCmp(b, a)).toBe(result ? -result : 0);
});
