import { EMOJI_FILES, emojiHTML, emojiInline } from '../core/markup/emoji';
import { esc, type Markup, trusted } from '../core/markup/html';

/** What the composer's buttons and its Enter key make, by the name under which it is written. */
const KEPT = new Map([
  ['b', 'b'],
  ['strong', 'b'],
  ['i', 'i'],
  ['em', 'i'],
  ['u', 'u'],
  ['div', 'div'],
  ['p', 'div'],
]);

/** Unfinished tags and quotes reach to the end, as in browsers. */
const TAG = /<(?=[a-z/!?])(?:"[^"]*"?|'[^']*'?|[^'">])*>?/gi;
/** Deeper than any text needs; browsers lose track of markup that is nested without end. */
const DEEPEST = 16;

/**
 * A post's words: their formatting when they have one, else the plain text. Line breaks stay as typed.
 */
export function bodyHTML({ text, html }: { text: string; html?: string }): Markup {
  return html ? emojiInline(reduceRichText(html)) : emojiHTML(text);
}

/** The same words to be copied, with the lines that are seen: the plain text lacks the empty ones. */
export function copyOf({ text, html }: { text: string; html?: string }): string {
  if (!html) return text;
  const lines = reduceRichText(html)
    .text.replace(/<\/?[biu]>/g, '')
    // A break at the edge of a block only holds its line open.
    .replace(/(?:<br>)?(?:<\/?div>)+|<br>/g, '\n');
  return decode(lines).trim();
}

/**
 * Formatted text from outside, reduced to what the composer produces: bold, italic, underline and
 * lines. It is written anew from these alone, each closed where it began, so nothing in it can reach
 * the page around it.
 */
export function reduceRichText(source: string): Markup {
  const open: string[] = [];
  /** How many of each began without being written; their ends are not written either. */
  const left = new Map<string, number>();
  let result = '';
  let read = 0;

  for (const { 0: tag, index } of source.matchAll(TAG)) {
    result += esc(decode(source.slice(read, index)));
    read = index + tag.length;
    const [, slash, word = ''] = /^<(\/?)([a-z\d]*)/i.exec(tag) ?? [];
    const name = KEPT.get(word.toLowerCase());
    const unwritten = (name && left.get(name)) || 0;
    if (!name) {
      if (!slash) result += /^br$/i.test(word) ? '<br>' : emojiOf(tag);
    } else if (slash) {
      if (unwritten) left.set(name, unwritten - 1);
      else if (open.includes(name)) result += closeDownTo(open, name);
    } else if (open.length < DEEPEST && (name === 'div' || !open.includes(name))) {
      open.push(name);
      result += `<${name}>`;
    } else {
      left.set(name, unwritten + 1);
    }
  }
  result += esc(decode(source.slice(read)));
  return trusted(result + closeDownTo(open));
}

/** The ends of the innermost elements up to the one named, or of all. */
function closeDownTo(open: string[], name?: string): string {
  const ends = open.splice(name ? open.lastIndexOf(name) : 0);
  return ends
    .reverse()
    .map((one) => `</${one}>`)
    .join('');
}

/** The composer shows emoji as pictures; here they are signs again. */
function emojiOf(tag: string): string {
  const emoji = /^<img\s[^>]*\bdata-e="([^"]*)"/i.exec(tag)?.[1] ?? '';
  return Object.hasOwn(EMOJI_FILES, emoji) ? emoji : '';
}

const SIGNS = new Map([
  ['amp', '&'],
  ['lt', '<'],
  ['gt', '>'],
  ['quot', '"'],
  ['apos', "'"],
  ['nbsp', '\u00A0'],
]);

function decode(text: string): string {
  return text.replace(/&(?:#(\d{1,7})|#x([\da-f]{1,6})|([a-z]{2,4}));/gi, (sign, ...codes) => {
    const [decimal, hex, name] = codes as (string | undefined)[];
    if (name) return SIGNS.get(name) ?? sign;
    const code = decimal ? Number(decimal) : Number.parseInt(hex ?? '', 16);
    return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : sign;
  });
}
