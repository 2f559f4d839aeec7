import { colour } from '../../core/base/safe';
import { act } from '../../core/markup/act';
import { attr, html, list, type Markup, NOTHING } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { isGifUrl, mediaUrl, posterUrl } from '../../core/markup/media-address';
import { pictureHooks } from '../../core/markup/picture-hooks';
import type { Compose, PickedMedia } from '../../shell/state/compose';
import { addressOf, isGif, isLive, MOST } from './record';

/** The pictures of a post that is being written, and the way to more. */
export function mediaGridHTML(compose: Compose): Markup {
  const { media, video, audio, preparing = 0 } = compose;
  const waiting = Math.min(preparing, MOST - media.length);
  const cells = media.map((entry, i) => ({
    key: keyOf(entry, i),
    cell: cellHTML(entry, i, compose),
  }));
  for (let i = 0; i < waiting; i++) cells.push({ key: `wait ${i}`, cell: WAITING });
  if (!video && cells.length < MOST) {
    cells.push({ key: 'add', cell: addCell(audio ? '图片' : '图片 / 视频') });
  }
  if (!cells.length) return NOTHING;
  return html`<div class="compose-grid${media.length === 1 && !waiting && ' one'}" data-list="compose-media">${list(
    'compose-media',
    cells,
    ({ key }) => key,
    ({ cell }) => cell,
  )}</div>`;
}

function keyOf(entry: PickedMedia, i: number): string {
  const address = addressOf(entry);
  return typeof address === 'string' ? mediaUrl(address) : `colours ${i}`;
}

const WAITING = html`<div class="compose-cell compose-wait" role="status" aria-label="图片正在处理"><span class="spin"></span></div>`;

function addCell(label: string): Markup {
  return html`<button type="button" class="compose-cell compose-add"${act('add-media')}>${icon('plus')}<span>${label}</span></button>`;
}

function cellHTML(entry: PickedMedia, i: number, { liveOn }: Compose): Markup {
  const remove = html`<button type="button" class="compose-x"${act('rm-media', i)} aria-label="移除图片">${icon('close')}</button>`;
  const address = addressOf(entry);
  if (typeof address !== 'string') {
    const [a, b] = Array.isArray(address) ? address : [];
    return html`<div class="compose-cell" style="background: linear-gradient(140deg, ${colour(a, '#8FB8FF')}, ${colour(b, '#2F6BFF')})">${remove}</div>`;
  }
  if (isLive(entry)) {
    const clip = html`<button type="button" class="media-live-pill"${act('play-live')}${attr('data-live-src', entry.url)}${attr('data-live-dur', entry.duration)} aria-label="播放动态照片"><i>${icon('playtri')}</i><span>动态</span><em>有声</em></button>`;
    return html`<div class="compose-cell"><img src="${mediaUrl(address)}" alt="动态照片首帧">${liveOn ? clip : html`<span class="gif-badge">静态</span>`}${remove}</div>`;
  }
  const moves = isGif(entry) || isGifUrl(address);
  const shown = mediaUrl(!isGif(entry) && moves ? posterUrl(address) : address);
  return html`<div class="compose-cell"><img src="${shown}" alt="第 ${i + 1} 张图片" data-fallback="${mediaUrl(address)}"${pictureHooks('post')}>${moves && html`<span class="gif-badge">GIF</span>`}${remove}</div>`;
}
