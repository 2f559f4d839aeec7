import { AudioBus } from '../../core/sound/audio-bus';
import { ensure } from '../state/state';
import { bgmBlocked } from './music-gate';
import { bgmKey, bgmSource, type Slot } from './music-slots';

const VOLUME = 0.16;
const FADE_IN = 1200;
/** The end of a piece and its beginning sound together for so long. */
const CROSSING = 2400;
const RESTART = 700;
const TICK = 300;
const STEP = 60;

/** The next round of a piece is fetched so long (s) before it begins. */
const PREPARED = 12;

/** The hut's music. `old` is the copy that ends while the next one begins. */
const zrBgm: {
  el: HTMLAudioElement | null;
  old: HTMLAudioElement | null;
  next: HTMLAudioElement | null;
  key: Slot | '';
  playing: boolean;
  /** It fades out, and nothing else may begin before it is gone. */
  fading: boolean;
  timer: number;
  fadeTimer: number;
} = {
  el: null,
  old: null,
  next: null,
  key: '',
  playing: false,
  fading: false,
  timer: 0,
  fadeTimer: 0,
};

/** Starts the piece of the hour, unless it plays already or something else is to be heard. */
export function startBgm(): void {
  const { settings } = ensure();
  if (document.hidden || !settings.bgm) return;
  if (zrBgm.playing && !isAlive(zrBgm.el)) silence();
  if (zrBgm.playing || zrBgm.fading || bgmBlocked()) return;
  const key = bgmKey(settings);
  const el = player(key);
  Object.assign(zrBgm, { el, key, playing: true });
  // The phone may refuse sound until the next touch; whoever asks then finds silence.
  el.play().catch(() => {
    if (zrBgm.el === el) silence();
  });
  fade(FADE_IN, (k) => {
    el.volume = VOLUME * k;
  });
  clearInterval(zrBgm.timer);
  zrBgm.timer = window.setInterval(bgmTick, TICK);
}

/** Fades it out, or ends it at once. */
export function stopBgm(fadeMs = 0, done?: () => void): void {
  const { el, old } = zrBgm;
  if (zrBgm.fading || !fadeMs || !(el || old)) {
    silence();
    done?.();
    return;
  }
  clearInterval(zrBgm.timer);
  Object.assign(zrBgm, { playing: false, fading: true });
  const [from, oldFrom] = [el?.volume ?? 0, old?.volume ?? 0];
  fade(
    fadeMs,
    (k) => {
      if (el) el.volume = from * (1 - k);
      if (old) old.volume = oldFrom * (1 - k);
    },
    () => {
      silence();
      done?.();
    },
  );
}

export function isPlaying(): boolean {
  return zrBgm.playing && isAlive(zrBgm.el);
}

/** Brings the music in line with the settings, and with the hour. */
export function applyAudioSettings(): void {
  const { settings } = ensure();
  if (!settings.bgm) stopBgm();
  else if (!isPlaying()) startBgm();
  else if (zrBgm.key !== bgmKey(settings)) stopBgm(RESTART, startBgm);
}

function bgmTick(): void {
  const { el, old, playing, key } = zrBgm;
  if (!playing || !el || old) return;
  if (key !== bgmKey(ensure().settings)) {
    applyAudioSettings();
    return;
  }
  const left = el.duration - el.currentTime;
  if (!key || !(left <= PREPARED)) return;
  zrBgm.next ??= player(key);
  // The next round comes in on the beat; by the tick alone it could be late by a third of a second.
  const wait = left * 1000 - CROSSING;
  if (wait < TICK) setTimeout(() => beginAgain(el), wait);
}

function beginAgain(old: HTMLAudioElement): void {
  const el = zrBgm.next;
  if (!el || zrBgm.el !== old || !zrBgm.playing) return;
  Object.assign(zrBgm, { el, old, next: null });
  el.play().catch(() => {});
  fade(
    CROSSING,
    (k) => {
      old.volume = VOLUME * (1 - k);
      el.volume = VOLUME * k;
    },
    () => {
      letGo(old);
      zrBgm.old = null;
    },
  );
}

function player(key: Slot): HTMLAudioElement {
  const el = new Audio(bgmSource(key));
  Object.assign(el, { preload: 'auto', volume: 0 });
  AudioBus.register(el);
  return el;
}

/** Others may stop every player of the page; nobody tells its owner. */
function isAlive(el: HTMLAudioElement | null): boolean {
  return Boolean(el?.getAttribute('src')) && !el?.paused && !el?.ended;
}

function silence(): void {
  clearInterval(zrBgm.timer);
  clearInterval(zrBgm.fadeTimer);
  for (const el of [zrBgm.el, zrBgm.old, zrBgm.next]) if (el) letGo(el);
  Object.assign(zrBgm, { el: null, old: null, next: null, playing: false, fading: false });
}

/** Without a source the phone gives its memory back. */
function letGo(el: HTMLAudioElement): void {
  AudioBus.unregister(el);
  el.pause();
  el.currentTime = 0;
  el.removeAttribute('src');
  el.load();
}

function fade(ms: number, step: (k: number) => void, done?: () => void): void {
  clearInterval(zrBgm.fadeTimer);
  const start = performance.now();
  const timer = window.setInterval(() => {
    const k = Math.min(1, (performance.now() - start) / ms);
    step(k);
    if (k < 1) return;
    clearInterval(timer);
    done?.();
  }, STEP);
  zrBgm.fadeTimer = timer;
}
