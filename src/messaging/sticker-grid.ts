import { EMOJIS, emojiImg } from '../core/markup/emoji';
import { attr, html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { mediaUrl } from '../core/markup/media-address';
import { pictureHooks } from '../core/markup/picture-hooks';
import { isLoadingStickers, type Sticker, stickerPool } from './sticker-pool';

export const EMOJI_GRID: Markup = html`
  <div class="emoji-grid">
    ${EMOJIS.map((emoji) => html`<button type="button" class="emoji-cell"${attr('data-emoji', emoji)}>${emojiImg(emoji)}</button>`)}
  </div>`;

/** The community's stickers, after those that the account has sent in and that wait for approval. */
export function stickerGrid(): Markup {
  const pool = stickerPool();
  if (!pool) return isLoadingStickers() ? WAITING : MISSING;
  const { list, waiting } = pool;
  return html`
    ${
      waiting.length > 0 &&
      html`
        <h3>我的审核中 · ${waiting.length}</h3>
        <div class="sticker-grid">${waiting.map((url) => html`<span class="sticker-cell is-loading">${pictureOf(url)}<em>审核中</em></span>`)}</div>`
    }
    <h3>公共表情池 · ${list.length}<button type="button" class="icon-btn sticker-add" aria-label="上传表情包">${icon('plus')}</button></h3>
    ${
      list.length
        ? html`<div class="sticker-grid">${list.map(cellHTML)}</div>`
        : html`<p class="sticker-none">还没有人上传表情，点上方按钮做第一个吧。</p>`
    }
    <p class="sticker-tip">表情由用户上传，管理员审核后进入公共池；被多人举报会重新进入审核。</p>`;
}

const WAITING = html`
  <div class="sticker-wait" role="status"><i></i><i></i><i></i><span>正在加载表情包…</span></div>`;

const MISSING = html`<p class="sticker-none">表情没有加载出来，点上方「表情包」再试一次。</p>`;

function cellHTML({ url, name }: Sticker): Markup {
  return html`<button type="button" class="sticker-cell is-loading"${attr('data-sticker', url)}>${pictureOf(url, name)}</button>`;
}

function pictureOf(url: string, name = ''): Markup {
  return html`<img src="${mediaUrl(url)}" alt="${name || '表情'}" loading="lazy" decoding="async" draggable="false"${pictureHooks('chat')}>`;
}
