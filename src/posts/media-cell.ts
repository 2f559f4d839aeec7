import { colour } from '../core/base/safe';
import { act } from '../core/markup/act';
import { attr, html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { isGifUrl, mediaUrl, posterUrl } from '../core/markup/media-address';
import { pictureHooks } from '../core/markup/picture-hooks';
import type { LiveEntry, MediaEntry } from '../core/records';

const WATERMARK = html`<span class="media-wm">岚汐-檀芷歌二创社区</span>`;

/** One picture in the grid of a post, with its motion clip when the post has one for it. */
export function mediaCell(
  entry: MediaEntry,
  index: number,
  postId: string,
  live?: readonly LiveEntry[],
): Markup {
  const opens = act('view-media', `${postId}|${index}`);
  if (typeof entry !== 'string') {
    const [a, b] = Array.isArray(entry) ? entry : [entry.a, entry.b];
    return html`<div class="media-cell"${opens}${named('button', index)} style="--a:${colour(a, '#8FB8FF')};--b:${colour(b, '#2F6BFF')}">${WATERMARK}</div>`;
  }
  const address = mediaUrl(entry);
  const isGif = isGifUrl(entry);
  const clip = live?.find(
    ({ video, image, src }) => video && (image === entry || image === address || src === entry),
  );
  return html`<div class="media-cell img is-loading${isGif && ' is-gif'}${clip && ' is-live'}"${opens}${named(clip ? 'group' : 'button', index)}><span class="media-skel"></span><img src="${isGif ? mediaUrl(posterUrl(entry)) : address}" alt="" loading="lazy" decoding="async" data-fallback="${address}"${pictureHooks('post')}>${isGif && html`<span class="media-gif-badge">GIF</span>`}${clip && playButton(clip)}${WATERMARK}</div>`;
}

/** Nobody is read the buttons inside a button, so a cell that has one is a group. */
function named(role: 'button' | 'group', index: number): Markup {
  return html`${attr('role', role)} tabindex="0"${attr('aria-label', `第 ${index + 1} 张图片`)}`;
}

function playButton(clip: LiveEntry): Markup {
  return html`<button type="button" class="media-live-pill"${act('play-live')}${attr('data-live-src', mediaUrl(clip.video))}${attr('data-live-dur', clip.duration)} aria-label="播放动态照片"><i>${icon('playtri')}</i><span>动态</span><em>有声</em></button>`;
}
