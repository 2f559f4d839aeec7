/*
 * Checks the rules behind the personality test: the order of the questions, the scoring, whose
 * saved result counts, the shares of the types and the line breaks of the picture. Answers are
 * written as a string with one letter each. Only the test of the saved result changes the store
 * and writes a record.
 */
import { expect, test } from 'vitest';
import { Store } from '../../core/document/store';
import { mbtiType } from '../../profiles/personality';
import { QUESTIONS } from './questions';
import { savedResult, saveResult } from './record';
import { AXES, axisBars, calc, type Letter, NO_ANSWERS } from './score';
import { linesOf } from './share-picture';
import { sharesOf } from './statistics';

const answers = (letters: string) => [...letters] as Letter[];

test('the questions go round the four axes, the left letter first', () => {
  expect([QUESTIONS.short.length, QUESTIONS.long.length]).toEqual([12, 24]);
  for (const [i, { a, b }] of QUESTIONS.long.entries()) expect([a.v, b.v]).toEqual(AXES[i % 4]);
});

test('answers become a type and its bars', () => {
  // The sign tells the side: positive for the left letter, negative for the right.
  const bars = (given: string) => {
    const { type, count } = calc(answers(given));
    return [type, ...axisBars(count).map(({ isLeft, share }) => (isLeft ? share : -share))];
  };
  // The first axis gets I, E, I: two of three is 67%, on the right, hence -67.
  expect(bars('ISTJENTPINFP')).toEqual(['INTP', -67, -67, 67, -67]);
  // As many for both: the left one.
  expect(bars('ESTJESTJESTJINFPINFPINFP')).toEqual(['ESTJ', 50, 50, 50, 50]);
  // Without answers the divisor is held at 1, so the share is 0 and not NaN.
  expect(axisBars(NO_ANSWERS)).toEqual(
    AXES.map(([left, right]) => ({ left, right, isLeft: true, share: 0 })),
  );
});

test('nobody finds the personality of whoever used the phone before as their own', () => {
  const { me } = Store.get();
  me.uid = 'u1';
  saveResult(calc(answers('ISTJ')));
  expect([mbtiType(), savedResult()?.type]).toEqual(['ISTJ', 'ISTJ']);
  // Nothing is saved in between: the other uid alone hides the result.
  me.uid = 'u2';
  expect([mbtiType(), savedResult()]).toEqual(['', null]);
});

test('the member counts among those who have taken the test', () => {
  const shares = (types: unknown, mine: string) =>
    sharesOf({ types }, mine).map(({ type, pct }) => `${type} ${pct.toFixed(1)}`);
  // Three others and the member make four, so 75% and 25%.
  expect(shares([{ type: 'INFP', count: 3 }], 'ENTJ')).toEqual(['INFP 75.0', 'ENTJ 25.0']);
  expect(shares([], 'ISTJ')).toEqual(['ISTJ 100.0']);
  // The null is dropped, '1' counts as 1, and a missing count as 0. The member's 0 becomes 1,
  // which makes a total of 2.
  const odd = [null, { type: 'ISTJ', count: 0 }, { type: 'ENFP', count: '1' }, { type: 'INFP' }];
  expect(shares(odd, 'ISTJ')).toEqual(['ENFP 50.0', 'ISTJ 50.0', 'INFP 0.0']);
  expect(() => shares(undefined, 'ISTJ')).toThrow();
  // No usable count and no type of one's own leave nobody to divide by.
  expect(() => shares([{ type: 'INFP', count: 'many' }], '')).toThrow();
});

test('the picture breaks a description after 22 signs', () => {
  expect(linesOf('檀'.repeat(45)).map((line) => line.length)).toEqual([22, 22, 1]);
  // Exactly two full lines, with no empty third.
  expect(linesOf('檀'.repeat(44))).toHaveLength(2);
});
