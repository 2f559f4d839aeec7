import { expect, test } from 'vitest';
import { cleanPostText } from './record';

test('a post keeps its lines, without what nobody sees', () => {
  const rows: [typed: string, kept: string][] = [
    ['潮\n\n\n信', '潮\n信'],
    ['潮\r\n\t 信\r一', '潮\n信\n一'],
    ['\n \u200B\n 潮\u00A0信 \n', '潮 信'],
    ['潮\n\u200B\n信', '潮\n信'],
    ['潮 \n信', '潮 \n信'],
    ['\u200B \n', ''],
  ];
  for (const [typed, kept] of rows) expect(cleanPostText(typed)).toBe(kept);
});
