import { expect, test, vi } from 'vitest';
import { cut, fmtBytes, fmtEta, genCode, notifyText, passwordDigest, plain } from './text';

test('notices name stickers and hold nothing that cannot be shown', () => {
  const hostile = '[[表情:'.repeat(100_000);
  const rows: [string | null, string][] = [
    ['早安[[表情:/media/s_a.png|晚安]]\n\u0000\uFFFD檀园', '早安[表情]\n檀园'],
    ['[[表情:a|b] ]][[表情:c|d]]', '[[表情:a|b] ]][表情]'],
    [hostile, hostile],
    [null, ''],
  ];
  for (const [text, shown] of rows) expect(notifyText(text)).toBe(shown);
});

test('previews of text with markup are one line', () => {
  expect(plain('<p class="a">1 &lt; 2&nbsp;&amp;&quot;3&quot;</p>\n <b>好')).toBe('1 < 2 &"3" 好');
  const hostile = '<'.repeat(500_000);
  expect(plain(hostile)).toBe(hostile);
});

test('sizes and remaining times', () => {
  const sizes: [number | string | null, string][] = [
    [500, '500 B'],
    [1023.6, '1024 B'],
    [1536, '2 KB'],
    [1_048_576, '1.0 MB'],
    [15 * 1_048_576, '15 MB'],
    ['很大', '0 B'],
    [-1, '0 B'],
    [null, '0 B'],
  ];
  for (const [count, label] of sizes) expect(fmtBytes(count)).toBe(label);
  const times: [number, string][] = [
    [42, '约 42 秒'],
    [59.6, '约 1 分'],
    [125, '约 2 分 5 秒'],
    [7200, '约 120 分'],
    [0.2, ''],
    [Number.NaN, ''],
  ];
  for (const [seconds, label] of times) expect(fmtEta(seconds)).toBe(label);
});

test('a text is never cut through a character', () => {
  expect(cut(`${'荷'.repeat(59)}🌙`, 60)).toBe('荷'.repeat(59));
  expect(cut('荷🌙', 3)).toBe('荷🌙');
});

test('a new account code is one that nobody has', () => {
  expect(genCode([])).toMatch(/^[1-9]\d{5}$/);
  const chance = vi.spyOn(Math, 'random').mockReturnValueOnce(0);
  expect(genCode(['100000'])).not.toBe('100000');
  chance.mockReturnValue(0);
  expect(genCode(['100000'])).toBe('100001');
  chance.mockRestore();
});

test('the digest is the one in documents stored earlier', () => {
  expect(passwordDigest('檀园123')).toBe('h1ydxyri');
});
