import { expect, test } from 'vitest';
import { isNews } from './read-aloud';

test('only a few lines that follow the others are news', () => {
  const rows: [before: string, after: string, isRead: boolean][] = [
    ['', 'a', true],
    ['abc', 'abcde', true],
    ['abc', 'bcd', true],
    ['abc', 'ab', true],
    ['abc', 'xyabc', false],
    ['abc', 'xabcd', false],
    ['abc', 'de', false],
    ['abc', 'abcdefghijklm', false],
    ['', 'abcdefghijklm', false],
  ];
  const items = (keys: string) => [...keys].map((key) => ({ key, text: key }));
  for (const [before, after, isRead] of rows) {
    expect(isNews(items(before), items(after)), `${before} → ${after}`).toBe(isRead);
  }
});
