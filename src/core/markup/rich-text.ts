import { emojiHTML } from './emoji';
import { html, type Markup } from './html';
import { mediaUrl } from './media-address';

/**
 * Comments carry their stickers as text: [[表情:address|name]]. An unfinished token is taken too, up to
 * where it breaks off, so that a text full of them is read only once.
 */
const TOKEN = /\[\[表情:(?!\|)([^\]]*)(\]\]?|$)/g;
const STICKER_PATH = /^\/media\/[is]_[\w.-]+\.(jpe?g|png|webp|gif)$/i;

export function stickerToken(url: string, name: string): string {
  return `[[表情:${url.replace(/[[\]]/g, '')}|${name.replace(/[[\]|]/g, '') || '表情'}]]`;
}

/** What its member has typed. */
export function withoutStickers(text: string): string {
  return text.replace(TOKEN, '').trim();
}

/** A comment or message with its stickers and emoji as pictures. */
export function richTextHTML(text: string | null | undefined): Markup {
  const source = text ?? '';
  const parts: Markup[] = [];
  let shown = 0;
  for (const token of source.matchAll(TOKEN)) {
    const sticker = token[2] === ']]' && stickerHTML(token[1] ?? '');
    if (!sticker) continue;
    parts.push(emojiHTML(source.slice(shown, token.index)), sticker);
    shown = token.index + token[0].length;
  }
  const rest = emojiHTML(source.slice(shown));
  return parts.length ? html`${parts}${rest}` : rest;
}

/** Only pictures that the server took as stickers are shown; whatever else a token names stays text. */
function stickerHTML(content: string): Markup | null {
  const bar = content.indexOf('|');
  const address = content.slice(0, bar);
  if (bar < 0 || !STICKER_PATH.test(address)) return null;
  return html`<img class="sticker-inline" src="${mediaUrl(address)}" alt="${content.slice(bar + 1) || '表情'}" data-sticker-url="${address}" loading="lazy" decoding="async">`;
}
