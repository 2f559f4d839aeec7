import { expect, test } from 'vitest';
import { bioHTML } from './bio';
import { bioFromField, withHiddenWords } from './edit/bio-from-field';

test.each<[why: string, bio: string, level: number, shown: string]>([
  ['three lines at every level', '一\n\n 二 \r\n三\n四\n五', 1, '一<br>二<br>三'],
  ['tags above the level leave their words', '<b>粗</b>和<s>划</s>', 2, '粗和划'],
  ['bold from level 3', '<B>粗</B><i>斜</i>', 3, '<b>粗</b>斜'],
  ['all from level 5', '<b>粗<u>线</u></b>', 5, '<b>粗</b><b><u>线</u></b>'],
  ['brackets take what is between them', '1 < 2 and 3 > 2', 6, '1  2'],
  [
    'but not quotes, and not without an end',
    '<a href="x">链</a> <3',
    6,
    '&lt;a href=&quot;x&quot;&gt;链 &lt;3',
  ],
  ['an open tag ends with the text', '</b>一<b>二\n三', 6, '一<b>二</b><br><b>三</b>'],
  ['scripts', '<img src=x onerror=alert(1)><script>x</script>', 6, 'x'],
])('a biography is shown: %s', (_, bio, level, shown) => {
  expect(bioHTML(bio, level).text).toBe(shown);
});

test.each<[why: string, field: string, level: number, kept: string]>([
  [
    'lines that the browser made',
    '一<div>二<br></div><div><br></div><p class="x">三</p>',
    4,
    '一\n二\n三',
  ],
  ['two lines at level 3', '一<br>二<br>三', 3, '一\n二'],
  ['only plain tags', '<b style="a>b">粗</b><b>重</b><a href="x">链</a>', 6, '粗<b>重</b>链'],
  ['a tag over two lines', '<b>一<br>二</b>', 6, '<b>一</b>\n<b>二</b>'],
  ['signs as they were typed', '1 &lt; 2 &amp;&nbsp;&amp;lt;', 6, '1 < 2 & &lt;'],
  ['quotes in which nobody has typed since', 'I&#39;m &quot;汐&quot;', 6, `I'm "汐"`],
  ['words between brackets', '&gt;_&lt; <b>晚安</b> &gt;_&lt;', 6, '>_＜ <b>晚安</b> >_<'],
  ['a tag that was typed', '&lt;b&gt;粗', 6, '＜b>粗'],
  ['nothing but tags', '<b><br></b><i></i>', 6, ''],
])('a biography is kept: %s', (_, field, level, kept) => {
  expect(bioFromField(field, level).text).toBe(kept);
});

test('words that profiles hide between brackets stand in the editor, and tags do not', () => {
  const shown = bioHTML(withHiddenWords('<岚<b>汐</b>> <a x>1 < 2'), 6).text;
  expect(shown).toBe('＜岚<b>汐</b>&gt; 1 &lt; 2');
});

test('a biography that is too long is cut between its tags', () => {
  const { text, isCut, isShortened } = bioFromField(
    `<b>${'长'.repeat(60)}<i>${'句'.repeat(80)}</i></b>`,
    6,
  );
  expect(text).toMatch(/^<b>长+<i>句+<\/i><\/b>$/);
  expect(text).toHaveLength(120);
  expect([isCut, isShortened]).toEqual([false, true]);
  expect(bioFromField('长'.repeat(120), 6).isShortened).toBe(false);
});
