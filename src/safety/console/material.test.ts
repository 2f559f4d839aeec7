import { expect, test } from 'vitest';
import { materialHTML } from './material';

test.each<[string, detail: string, words: string, opens: string[]]>([
  ['an explanation', '昨天也这样', '补充说明：昨天也这样', []],
  ['nothing but a link', 'https://a.example/b', '', ['https://a.example/b']],
  ['a link in words', '看 https://a.example/b，谢谢', '看 https://', ['https://a.example/b']],
  ['a picture below words', '截图\n/media/i_7.png', '补充说明：截图<', ['/media/i_7.png']],
  ['a script', 'javascript:alert(1)', '补充说明：javascript:alert(1)', []],
  ['markup', '"><img src=x>', '&lt;img src=x&gt;', []],
  ['another picture than an uploaded one', '/media/../api/x', '补充说明：/media/../api/x', []],
])('an operator is shown %s', (_, detail, words, opens) => {
  const shown = String(materialHTML({ said: '刷屏', detail }));
  expect(shown).toContain(words);
  const opened = [...shown.matchAll(/data-id="([^"]*)"/g)].map(([, address = '']) => address);
  expect(opened).toEqual(opens.map((one) => expect.stringContaining(one)));
});
