import { expect, test } from 'vitest';
import type { Comment } from '../core/records';
import { commentsByTime, threadsOf, withAnswers } from './comment-threads';

/** Written as "3>1": the comment of time 3 answers that of time 1. */
function written(chain: string[]): Comment[] {
  return chain.map((one) => {
    const [ts = 0, replyTo = 0] = one.split('>').map(Number);
    return { name: '', text: one, ts, replyTo };
  });
}

function threads(...chain: string[]): string[] {
  const comments = written(chain);
  return threadsOf(comments, commentsByTime(comments)).map(({ first, replies }) =>
    [first, ...replies].map(({ ts }) => ts).join(' '),
  );
}

test('every comment stands once, below the one that its chain of answers began with', () => {
  const rows: [string[], string[]][] = [
    [
      ['1', '2>1', '3>2', '4', '5>1'],
      ['1 2 3 5', '4'],
    ],
    [
      ['4', '3>1', '1', '2>1'],
      ['1 2 3', '4'],
    ],
    // What was answered is gone, comes later, or is the comment itself.
    [['2>1', '3>2'], ['2 3']],
    [['1>2', '2'], ['2 1']],
    [['1>1'], ['1']],
    [['0', '1'], ['1']],
  ];
  for (const [given, shown] of rows) expect(threads(...given), given.join()).toEqual(shown);
});

test('chains without end or beginning lose no comment', () => {
  const deep = ['1', ...Array.from({ length: 30 }, (_, i) => `${i + 2}>${i + 1}`)];
  for (const chain of [deep, ['1>2', '2>1'], ['1>3', '2>1', '3>2'], ['1', '1', '2>1']]) {
    const shown = threads(...chain).flatMap((thread) => thread.split(' '));
    expect(shown.sort(), chain.join()).toEqual(chain.map((one) => one.split('>')[0]).sort());
  }
});

test('a comment takes all with it that was answered below, in whatever order it lies', () => {
  expect([...withAnswers(written(['5>3', '1', '2', '3>1', '4>2']), 1)].sort()).toEqual([1, 3, 5]);
});
