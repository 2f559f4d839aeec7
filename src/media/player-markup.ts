/*
 * Builds the cards for films and audio as markup, and touches neither the page nor any player.
 * Both builders pass the source through `mediaUrl` and write it into data attributes, beside the
 * marks by which other code finds the parts, so a renamed mark must change there too. A film card
 * takes its controls from `controlBar` and its reserved space from `shape`. Times on both cards go
 * through `fmtVideoTime`.
 */
import { number } from '../core/base/read';
import { attr, html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { mediaUrl } from '../core/markup/media-address';
import type { AudioCardOptions, VideoCardOptions } from './services';

/** The app's own players. They do nothing by themselves: the media room binds them by their marks. */
export function videoPlayerHTML(
  source: string | null | undefined,
  duration: number,
  { label = '视频帖', sub = '点击播放', w = 0, h = 0, fit }: VideoCardOptions = {},
): Markup {
  // The card carries the address as well as the `video` does, so it can still be read there after
  // the element has lost its `src`.
  const address = mediaUrl(source);
  // Conditions that fail leave `false` or an empty value here, which the filter drops before
  // joining. A square film is not portrait, nor is one whose width is 0.
  const classes = ['qnl-video', w > 0 && h > w && 'portrait', fit === 'cover' && 'fit-cover'];
  return html`
    <div class="${classes.filter(Boolean).join(' ')}" data-src="${address}" data-key="${address}" style="${shape(w, h)}">
      <video class="qnl-video-el" src="${address}" crossorigin="anonymous" preload="none" playsinline
        webkit-playsinline="true" x5-playsinline="true"></video>
      <canvas class="qnl-video-frame" data-vframe aria-hidden="true"></canvas>
      <div class="qnl-video-buffer" data-vbuffer><i></i><span>正在缓冲…</span></div>
      <div class="qnl-video-cover" data-vcover>
        <span class="qnl-video-cover-art" aria-hidden="true"><i></i><i></i></span>
        <button type="button" class="qnl-video-bigplay" data-vbigplay aria-label="播放视频">${icon('playtri')}</button>
        <span class="qnl-video-cover-copy"><b>${label}</b>${sub}</span>
        ${duration > 0 && html`<span class="qnl-video-cover-dur">${fmtVideoTime(duration)}</span>`}
      </div>
      ${controlBar(duration)}
      <div class="qnl-video-replay" data-vreplay>
        <button type="button" data-vreplaybtn>${icon('refresh')}<span>重新播放</span></button>
      </div>
    </div>`;
}

/**
 * The first of each pair goes into `data-vspeed`, the second is what the button shows.
 */
const SPEEDS = [
  ['0.5', '0.5×'],
  ['1', '1.0×'],
  ['1.5', '1.5×'],
  ['2', '2.0×'],
] as const;

function controlBar(duration: number): Markup {
  return html`
    <div class="qnl-video-bar" data-vbar-wrap>
      <button type="button" class="qnl-video-btn" data-vtoggle aria-label="播放或暂停">${icon('playtri')}</button>
      <span class="qnl-video-now" data-vnow aria-live="off">0:00</span>
      <button type="button" class="qnl-video-progress" data-vprogress role="slider" aria-valuenow="0" aria-label="播放进度"><i data-vfill></i><i data-vknob></i></button>
      <span class="qnl-video-total" data-vtotal>${fmtVideoTime(duration)}</span>
      <button type="button" class="qnl-video-btn speed" data-vspeedbtn aria-label="播放速度">${icon('speed')}<span>1×</span></button>
      <div class="qnl-video-speed-menu" data-vmenu>${SPEEDS.map(
        ([speed, name]) => html`<button type="button" data-vspeed="${speed}">${name}</button>`,
      )}</div>
    </div>`;
}

/** Web views that know no aspect ratio get the same shape from a padding. */
function shape(w: number, h: number): string {
  // Without both sides the film gets 16:9, as 9 / 16 is 56.25%.
  if (!(w > 0 && h > 0)) return '--vpad:56.25%';
  // Padding in percent is measured against a width, hence height over width: 540 by 960 gives
  // 177.7778%.
  return `--ar:${w} / ${h};--vpad:${((h / w) * 100).toFixed(4)}%`;
}

/**
 * The card holds no `audio` element, only what a player needs to know: address, length, post and
 * title.
 */
export function audioPlayerHTML(
  source: string | null | undefined,
  duration: number,
  { title = '语音音频', postId = '', compose = false }: AudioCardOptions = {},
): Markup {
  // Used for both `data-adur` and the written total, so the two agree; a negative length becomes
  // 0.
  const seconds = Math.max(0, number(duration));
  // The slider runs from 0 to 1000 whatever the length, so its value is not in seconds.
  return html`
    <div class="qnl-audio" data-asrc="${mediaUrl(source)}" data-adur="${seconds}"
      data-post="${postId}" data-atitle="${title}"${attr('data-acompose', compose && '1')}>
      <div class="qnl-audio-art" aria-hidden="true"><i></i><i></i><i></i><i></i></div>
      <div class="qnl-audio-main">
        <div class="qnl-audio-top"><b>${title}</b><span data-atime aria-live="off">0:00 / ${fmtVideoTime(seconds)}</span></div>
        <input class="qnl-audio-range" type="range" min="0" max="1000" value="0" data-arange aria-label="音频进度">
        <div class="qnl-audio-actions">
          <button type="button" class="qnl-audio-play" data-atoggle aria-label="播放或暂停">${icon('playtri')}</button>
          <button type="button" class="qnl-audio-mini text" data-arestart>从头</button>
          <button type="button" class="qnl-audio-mini text" data-aspeed>1×</button>
        </div>
      </div>
    </div>`;
}

/** 0:59, 1:01, 62:05: minutes never turn into hours. */
export function fmtVideoTime(value: number | string | null | undefined): string {
  // Rounded down, so 59.9 is still 0:59 and a second shows only once it is complete.
  const seconds = Math.max(0, Math.floor(number(value)));
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
}
