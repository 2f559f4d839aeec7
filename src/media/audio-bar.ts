import { byId, elementOf } from '../core/markup/dom';
import { html } from '../core/markup/html';
import { write } from './player-card';

interface BarTaps {
  toggle(): void;
  /** Leads back to the post. */
  go(): void;
  close(): void;
}

let bar: HTMLElement | null = null;

/**
 * The strip that shows the song of a post wherever its listener goes. It stands between page and tabs,
 * so that it covers nothing, and outside the stage, so that it outlives every page.
 */
export function ensureAudioBar(taps: BarTaps): void {
  if (bar) return;
  bar = elementOf(html`
    <div id="audioNowBar" class="audio-now-bar">
      <span class="anb-bars" aria-hidden="true"><i></i><i></i><i></i></span>
      <button type="button" class="anb-words" data-anb-words><b data-anb-title>正在播放</b><span data-anb-sub>点击回到音频帖</span></button>
      <button type="button" class="anb-btn" data-anb-toggle aria-label="暂停或继续">暂停</button>
      <button type="button" class="anb-btn go" data-anb-go>回到帖子</button>
      <button type="button" class="anb-btn close" data-anb-close aria-label="关闭播放条">×</button>
    </div>`);
  partOf('toggle')?.addEventListener('click', taps.toggle);
  partOf('go')?.addEventListener('click', taps.go);
  partOf('close')?.addEventListener('click', taps.close);
  // The words promise what a tap on them does: to play on, or to lead to the post.
  partOf('words')?.addEventListener('click', () => {
    if (bar?.classList.contains('is-paused')) taps.toggle();
    else taps.go();
  });
  bar.addEventListener('click', (event) => event.stopPropagation());
  byId('tabbar')?.after(bar);
}

/** Without a song the strip is hidden. */
export function paintAudioBar(song: { label: string; isPlaying: boolean } | null): void {
  document.body.classList.toggle('has-audio-bar', song !== null);
  bar?.classList.toggle('show', song !== null);
  bar?.classList.toggle('is-paused', song?.isPlaying === false);
  if (!song) return;
  const { label, isPlaying } = song;
  write(partOf('title'), label);
  write(partOf('sub'), isPlaying ? '正在播放 · 点击回到音频帖' : '已暂停 · 点击继续播放');
  write(partOf('toggle'), isPlaying ? '暂停' : '继续');
  partOf('toggle')?.setAttribute('aria-label', isPlaying ? '暂停音频' : '继续播放音频');
}

function partOf(part: 'title' | 'sub' | 'words' | 'toggle' | 'go' | 'close'): Element | null {
  return bar?.querySelector(`[data-anb-${part}]`) ?? null;
}
