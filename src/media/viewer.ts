import './viewer.css';
import './film-keys';
import { colour } from '../core/base/safe';
import { isLong } from '../core/files/long-picture';
import { byId, closest, elementOf } from '../core/markup/dom';
import { attr, html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { isGifUrl, mediaUrl, posterUrl } from '../core/markup/media-address';
import { imgRetryNow, pictureHooks } from '../core/markup/picture-hooks';
import type { LiveEntry, MediaEntry } from '../core/records';
import type { OpenLayer } from '../shell/frame/layers';
import { putOnTop, takeAway } from '../shell/frame/on-top';
import { BLACK } from '../shell/frame/system-bars';
import { playGifOnce } from './play-gif';
import { playLiveOnce } from './play-live-once';
import { listenAudioActive, muteVideoIfListening } from './radio';
import { pauseAllVideos } from './videos';
import { bindZoom } from './viewer-zoom';

/** At most one thing is shown over the whole screen. */
let viewer: OpenLayer | null = null;
/** Ends what plays in it. */
let viewerGifStop: (() => void) | null = null;

const FADE = 200;
const WATERMARK = html`<span class="viewer-wm">岚汐-檀芷歌二创社区</span>`;

/** Shows a picture, a GIF or a motion photo. Without an address the colours of the entry stand for it. */
export function openViewer(
  address: string | null | undefined,
  entry?: MediaEntry,
  live?: LiveEntry,
): void {
  const isGif = isGifUrl(address);
  const motion = live?.video && !isGif ? live : undefined;
  const layer = elementOf(html`
    <div class="viewer" role="dialog" aria-modal="true" aria-label="查看图片">
      <button type="button" class="viewer-close">关闭</button>
      <div class="viewer-img">${content(address, isGif, entry, motion)}</div>
      <p class="viewer-tip">${isGif ? GIF_TIP : motion ? LIVE_TIP : PICTURE_TIP}</p>
    </div>`);
  const stage = layer.querySelector<HTMLElement>('.viewer-stage');
  if (stage) bindZoom(stage);
  if (stage && !isGif && !motion) showLongOnes(stage);
  bindRetry(layer);
  const playGif = layer.querySelector<HTMLButtonElement>('.viewer-gif-play');
  playGif?.addEventListener('click', () => {
    viewerGifStop = playGifOnce(layer, playGif, mediaUrl(address));
  });
  const playLive = layer.querySelector<HTMLButtonElement>('.viewer-live-play');
  playLive?.addEventListener('click', () => playLiveOnce(layer, playLive));
  show(layer, '.viewer-close, .viewer-tip');
}

const GIF_TIP = '动图只播放一遍 · GIF 本身没有音轨，带声音的内容请用视频发送 · 点空白关闭';
const LIVE_TIP = '动态照片只播放一遍，带声音 · 点左下角播放 · 点空白关闭';
const PICTURE_TIP = '图片可放大 · 双击图片恢复原来大小 · 点空白关闭';

function content(
  address: string | null | undefined,
  isGif: boolean,
  entry: MediaEntry | undefined,
  live: LiveEntry | undefined,
): Markup {
  if (!address) return placeholder(entry);
  const whole = mediaUrl(address);
  if (isGif) {
    return html`
      <div class="viewer-stage is-gif is-loading">
        <canvas class="viewer-gif-canvas" aria-label="动图画面" hidden></canvas>
        <img class="viewer-gif-still" src="${mediaUrl(posterUrl(address))}" alt=""
          data-fallback="${whole}"${pictureHooks('post')}>${FAILED}${WATERMARK}
      </div>
      <button type="button" class="viewer-gif-play">▶ 播放动图</button>`;
  }
  if (live) {
    return html`
      <div class="viewer-stage is-live is-loading">
        <img class="viewer-live-still" src="${mediaUrl(live.image || address)}" alt=""${pictureHooks('chat')}>
        <video class="viewer-live-video" src="${mediaUrl(live.video)}" preload="metadata" playsinline hidden></video>
        ${FAILED}${WATERMARK}
      </div>
      <button type="button" class="viewer-live-play">${icon('playtri')}动态 · ${listenAudioActive() ? '无声' : '有声'}</button>`;
  }
  return html`
    <div class="viewer-stage is-loading">
      <img src="${whole}" alt=""${pictureHooks('chat')}>${FAILED}${WATERMARK}
    </div>`;
}

const FAILED = html`<button type="button" class="viewer-fail">${icon('image')}图片加载失败，点一下重试</button>`;

function placeholder(entry: MediaEntry | undefined): Markup {
  const [a, b] =
    typeof entry === 'object' ? (Array.isArray(entry) ? entry : [entry.a, entry.b]) : [];
  const colours = `--a:${colour(a, '#8FB8FF')};--b:${colour(b, '#2F6BFF')}`;
  return html`<div class="viewer-ph"${attr('style', colours)}>示意图片</div>`;
}

/** As a whole they could not be read, however large: they scroll. */
function showLongOnes(stage: HTMLElement): void {
  const image = stage.querySelector('img');
  image?.addEventListener('load', () => {
    stage.classList.toggle('is-long', isLong(image.naturalWidth, image.naturalHeight));
  });
}

function bindRetry(layer: HTMLElement): void {
  layer.querySelector('.viewer-fail')?.addEventListener('click', () => {
    imgRetryNow(layer.querySelector('img'));
  });
}

/** A video with the browser's own controls. */
export function openVideoPlayer(address: string): void {
  const layer = elementOf(html`
    <div class="viewer video-viewer" role="dialog" aria-modal="true" aria-label="播放视频">
      <button type="button" class="viewer-close video-close">关闭</button>
      <video class="video-player" src="${mediaUrl(address)}" controls autoplay playsinline preload="auto"></video>
      <p class="viewer-tip">点击视频播放，点空白处关闭</p>
    </div>`);
  const video = layer.querySelector('video');
  show(layer, '.video-close');
  if (!video) return;
  muteVideoIfListening(video);
  video.addEventListener('play', () => muteVideoIfListening(video));
  video.play().catch(() => {
    // The browser's controls have a play button.
  });
}

/** A tap on the layer itself closes it, and so does one on the given parts. */
function show(layer: HTMLElement, closers: string): void {
  closeViewer();
  // A film that goes on underneath would be heard and not seen.
  pauseAllVideos();
  const shown: OpenLayer = {
    element: layer,
    back: closeViewer,
    close: closeViewer,
    bars: () => ({ status: BLACK, darkIcons: false, foot: BLACK }),
    isOfPage: true,
  };
  viewer = shown;
  layer.addEventListener('click', ({ target }) => {
    if (target === layer || closest(target, closers)) closeViewer();
  });
  byId('frame')?.append(layer);
  putOnTop(shown);
  requestAnimationFrame(() => layer.classList.toggle('show', viewer === shown));
}

function closeViewer(): void {
  if (!viewer) return;
  const { element: layer } = viewer;
  takeAway(viewer);
  viewer = null;
  viewerGifStop?.();
  viewerGifStop = null;
  for (const video of layer.querySelectorAll('video')) {
    video.pause();
    video.muted = true;
    video.removeAttribute('src');
    video.load();
  }
  layer.classList.remove('show');
  setTimeout(() => layer.remove(), FADE);
}
