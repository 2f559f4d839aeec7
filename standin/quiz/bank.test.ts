import { expect, test } from 'vitest';
import { BANK } from './bank';
import { drawRun } from './runs';

test('a week of the quiz brings new questions each day, each with one right answer', () => {
  const seen = new Set<string>();
  for (let day = 1; day <= 7; day++) {
    const { questions } = drawRun('qz', `${day}`, seen);
    expect(questions).toHaveLength(50);
    for (const { id, opts, right, exp, src } of questions) {
      expect(seen.has(id), id).toBe(false);
      seen.add(id);
      expect(new Set(opts).size, id).toBe(4);
      expect(opts, id).toContain(right);
      expect(exp + src, id).not.toMatch(/undefined|\{\d\}/);
    }
  }
  expect(new Set(BANK.map(({ id }) => id)).size).toBe(BANK.length);
});
