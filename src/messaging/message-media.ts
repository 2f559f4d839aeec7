import { API } from '../core/api';
import { excerpt } from '../core/base/text';
import { act } from '../core/markup/act';
import { emojiHTML } from '../core/markup/emoji';
import { html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { isGifUrl, mediaUrl, posterUrl } from '../core/markup/media-address';
import { pictureHooks } from '../core/markup/picture-hooks';
import { richTextHTML } from '../core/markup/rich-text';
import type { Message } from '../core/records';
import type { MessageKind } from '../core/rules/message-kinds';
import { pages } from '../shell/state/pages';

interface Medium {
  /** With the words of the message, if it has any. */
  draw: (message: Message) => Markup;
  /** Stores what the member has chosen on their phone; null for what they cannot choose there. */
  upload: ((file: Blob, stop?: AbortSignal) => Promise<{ url: string }>) | null;
}

/** How each kind of message is drawn and sent. */
export const MEDIA: Readonly<Record<MessageKind, Medium>> = {
  video: {
    draw: ({ video, duration, uploading, text }) => html`
      ${pages.videoPlayerHTML?.(video, duration)}
      ${uploading && html`<span class="msg-note">视频上传中…</span>`}
      ${text && html`<div class="bubble">${emojiHTML(excerpt(text, LONGEST))}</div>`}`,
    upload: (file, stop) => API.uploadVideo(file, undefined, stop),
  },
  sticker: {
    draw: ({ sticker, text }) => html`${stickerHTML(sticker)}${bubble(text)}`,
    upload: null,
  },
  audio: {
    draw({ audio, audioDuration, text }) {
      const player = pages.audioPlayerHTML?.(audio, audioDuration, { title: '语音音频' });
      return html`${player}${bubble(text)}`;
    },
    upload: null,
  },
  image: {
    draw({ image, text }) {
      // Old versions sent the address of a picture as text.
      const picture = image || text;
      return html`${pictureHTML(picture)}${text !== picture && bubble(text)}`;
    },
    upload: (file) => API.uploadImageBlob(file),
  },
};

/** As much as the official team can write. A phone would draw signs without end for a second at each opening. */
export const LONGEST = 2000;

export function bubble(text: string): Markup | null {
  return text ? html`<div class="bubble">${richTextHTML(excerpt(text, LONGEST))}</div>` : null;
}

function stickerHTML(address: string): Markup {
  return html`<div class="msg-sticker-card is-loading"><img src="${mediaUrl(address)}" alt="动画表情" loading="lazy" decoding="async"${pictureHooks('chat')}></div>`;
}

/** Moving pictures stand still here, and move when they are opened. */
function pictureHTML(address: string): Markup {
  const isGif = isGifUrl(address) && !address.startsWith('data:');
  const source = isGif
    ? html`src="${mediaUrl(posterUrl(address))}" data-fallback="${mediaUrl(address)}"${pictureHooks('post')}`
    : html`src="${mediaUrl(address)}"${pictureHooks('chat')}`;
  return html`
    <button type="button" class="${isGif ? 'msg-img-box is-gif is-loading' : 'msg-img-box is-loading'}"${act('view-photo', address)}>
      <span class="img-skel"></span>
      <img alt="图片消息" loading="lazy" decoding="async" ${source}>
      ${isGif && html`<span class="gif-badge">GIF</span>`}
      <span class="msg-img-fail">${icon('image')}图片加载失败，点一下重试</span>
    </button>`;
}
