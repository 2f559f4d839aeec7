import { number } from '../core/base/read';
import { setMarkup } from '../core/markup/dom';
import { html } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { ui } from '../shell/state/ui';
import { isSounding, postAudio } from './audio-state';
import { write } from './player-card';
import { fmtVideoTime } from './player-markup';

type Part = 'atoggle' | 'arestart' | 'aspeed' | 'arange' | 'atime';

export function partOf(card: Element, part: Part): HTMLElement | null {
  return card.querySelector<HTMLElement>(`[data-${part}]`);
}

function allCards(): HTMLElement[] {
  return [...document.querySelectorAll<HTMLElement>('.qnl-audio')];
}

/** Several cards may show the same audio: a post stands in the feed and on its own page. */
export function isLoaded(card: HTMLElement): boolean {
  return Boolean(ui.audioKey) && card.dataset.asrc === ui.audioKey;
}

/** The first card on the page that shows the loaded audio. */
export function activeAudioWrap(): HTMLElement | undefined {
  return allCards().find(isLoaded);
}

/** Of the card's audio, in seconds: 0 until somebody knows it. */
export function durationOf(card: HTMLElement): number {
  const known = isLoaded(card) ? number(postAudio.audioEl?.duration) : 0;
  return known || number(card.dataset.adur);
}

/** Brings all cards in step with the player. It runs at every tick, so it writes what differs. */
export function paintAudioCards(): void {
  for (const card of allCards()) {
    const { audioEl, audioSpeed } = postAudio;
    const loaded = isLoaded(card);
    const isPlaying = loaded && isSounding(audioEl);
    const duration = durationOf(card);
    const position = loaded ? number(audioEl?.currentTime) : 0;

    card.classList.toggle('is-playing', isPlaying);
    paintToggle(partOf(card, 'atoggle'), isPlaying);
    paintRange(partOf(card, 'arange'), duration && (position / duration) * 100);
    write(partOf(card, 'atime'), `${fmtVideoTime(position)} / ${fmtVideoTime(duration)}`);
    write(partOf(card, 'aspeed'), `${audioSpeed}×`);
  }
}

function paintToggle(button: HTMLElement | null, isPlaying: boolean): void {
  const label = isPlaying ? '暂停' : '播放';
  if (!button || button.textContent === label) return;
  const sign = icon(isPlaying ? 'pause' : 'playtri');
  setMarkup(button, html`${sign}<span class="qnl-audio-play-text">${label}</span>`);
}

/** Under the finger only the track follows: the knob is where the finger has it. */
function paintRange(range: HTMLElement | null, played: number): void {
  if (!(range instanceof HTMLInputElement)) return;
  const percent = Math.min(100, Math.max(0, played));
  const isHeld = document.activeElement === range;
  if (!isHeld) range.value = String(Math.round(percent * 10));
  range.style.setProperty('--ap', `${isHeld ? Number(range.value) / 10 : percent}%`);
}
