import { expect, test } from 'vitest';
import { bodyHTML, reduceRichText } from './rich-body';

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
