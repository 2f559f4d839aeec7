import { expect, test } from 'vitest';
import { emojiHTML, emojiInline } from './emoji';
import { html } from './html';
import { richTextHTML, stickerToken } from './rich-text';

/** Markup with its pictures shortened to what they show. */
function seen(markup: { text: string }): string {
  return markup.text.replace(
    /<img[^>]*?src="([^"?]*)[^>]*>/g,
    (_all, address: string) => `(${address.split('/').at(-1)})`,
  );
}

test('emoji become pictures, everything else stays text', () => {
  const rows: [string, string][] = [
    ['早😀', '早(1f600.png)'],
    ['\u2764 \u2764\uFE0F 💜', '(2764-fe0f.png) (2764-fe0f.png) (1f9e1.png)'],
    ['👍🏽👩🏽', '(1f44d.png)👩'],
    ['<b>🌙', '&lt;b&gt;(1f319.png)'],
    ['🦊', '🦊'],
    // Signs that are joined make another emoji.
    [
      '\u2764\uFE0F\u200D🔥 👩\u200D\u2764\uFE0F\u200D👨',
      '\u2764\uFE0F\u200D🔥 👩\u200D\u2764\uFE0F\u200D👨',
    ],
  ];
  for (const [text, shown] of rows) expect(seen(emojiHTML(text))).toBe(shown);
});

test('emoji in attributes and in pictures made before are left alone', () => {
  const markup = emojiInline(html`<i title="${'🌙'}">🌙</i>`);
  expect(seen(markup)).toBe('<i title="🌙">(1f319.png)</i>');
  expect(emojiInline(markup).text).toBe(markup.text);
});

test('stickers in a comment', () => {
  const sticker = stickerToken('/media/s_a.png', '晚[安]|');
  expect(sticker).toBe('[[表情:/media/s_a.png|晚安]]');
  expect(stickerToken('/media/s_a.png', '')).toBe('[[表情:/media/s_a.png|表情]]');

  const elsewhere = '[[表情:https://elsewhere.example/s_a.png|🌙]]';
  const rows: [string, string][] = [
    [`${sticker}😀 ${sticker}`, '(s_a.png)(1f600.png) (s_a.png)'],
    [elsewhere, elsewhere.replace('🌙', '(1f319.png)')],
    [`[[表情:|${sticker}`, '[[表情:|(s_a.png)'],
    [`[[表情:/media/s_a.png|一]${sticker}`, '[[表情:/media/s_a.png|一](s_a.png)'],
    [
      '[[表情:/media/s_a.png"onload=".png|一]]',
      '[[表情:/media/s_a.png&quot;onload=&quot;.png|一]]',
    ],
  ];
  for (const [text, shown] of rows) expect(seen(richTextHTML(text))).toBe(shown);
  expect(richTextHTML('[[表情:/media/s_a.png|"><b>]]').text).toContain('alt="&quot;&gt;&lt;b&gt;"');
});

test('a hostile comment is read only once', () => {
  for (const part of ['[[表情:', '[[表情:|', '[[表情:/media/s_a.png|']) {
    const text = part.repeat(50_000);
    expect(richTextHTML(text).text).toBe(text);
  }
});
