import { expect, test } from 'vitest';
import { bodyHTML, copyOf, reduceRichText } from './rich-body';

test('formatted text keeps what the composer makes and nothing else', () => {
  const rows: [source: string, shown: string][] = [
    ['<b>粗</b><i>斜</i><u>线</u><br>末', '<b>粗</b><i>斜</i><u>线</u><br>末'],
    ['一<div>二</div><p class="x">三</p>', '一<div>二</div><div>三</div>'],
    ['<strong onclick="x()">重</strong><font color=red>红</font>', '<b>重</b>红'],
    ['a &amp;&lt;b&gt; 1 < 2 &#60;i&#62;&nbsp;c', 'a &amp;&lt;b&gt; 1 &lt; 2 &lt;i&gt;\u00A0c'],
    ['<script>x()</script><!-- a --><svg/onload=x()>', 'x()'],
    ['</div></article><b>未关', '<b>未关</b>'],
    ['<b><i>交错</b>后</i>', '<b><i>交错</i></b>后'],
    ['<b>一<b>二</b>三</b>四', '<b>一二三</b>四'],
    ['完<img src=x onerror="x()', '完'],
    ['<img class="emoji-img" data-e="🌙" alt="🌙" src="x">', '🌙'],
    ['<img data-e="<b>" alt="x">', ''],
  ];
  for (const [source, shown] of rows) expect(reduceRichText(source).text, source).toBe(shown);
});

test('markup without end costs neither the page nor the reader', () => {
  const deep = reduceRichText('<div>'.repeat(20_000) + '</i>'.repeat(20_000)).text;
  expect(deep.length).toBeLessThan(300);
  expect(reduceRichText('<'.repeat(100_000)).text).toHaveLength(400_000);
});

test('emoji are pictures in both kinds of text', () => {
  for (const post of [{ text: '晚安🌙' }, { text: '晚安', html: '<b>晚安🌙</b>' }]) {
    expect(bodyHTML(post).text).toMatch(/<img class="emoji-img" data-e="🌙"/);
  }
});

test('what is copied has the lines that are seen', () => {
  const rows: [html: string, copied: string][] = [
    ['', '一\n二'],
    ['一<div><br></div><div><b>二 &lt;</b>🌙</div>', '一\n\n二 <🌙'],
    ['一<br><br>二<br><div>三<br></div><div>四</div>', '一\n\n二\n三\n四'],
    ['一<div><b><br></b></div><div><b>\u3000二</b></div>', '一\n\n\u3000二'],
  ];
  for (const [html, copied] of rows) expect(copyOf({ text: '一\n二', html }), html).toBe(copied);
});
