import { mustMusicWait } from '../../media/radio';
import { type Music, musicPlayer, play } from '../shared/music';

const FILE = 'bgm-gomoku.wav?v=b18';
const VOLUME = 0.18;
/** How long (s) the end of one round and the beginning of the next are heard together. */
const OVERLAP = 2.4;
const LOOK_EVERY = 300;
const FADE_EVERY = 60;

let current: HTMLAudioElement | null = null;
/** The last round, while it fades. */
let old: HTMLAudioElement | null = null;
let isStarted = false;
let watcher: ReturnType<typeof setInterval> | undefined;
let fade: ReturnType<typeof setInterval> | undefined;

/** The track goes round without a gap: a fresh copy comes in before it ends. */
export const gomokuMusic: Music = {
  start() {
    if (isStarted || mustMusicWait()) return;
    isStarted = true;
    current ??= musicPlayer(FILE, VOLUME, refused);
    if (!current) return refused();
    play(current, refused);
    watcher ??= setInterval(goRound, LOOK_EVERY);
  },

  stop() {
    isStarted = false;
    clearInterval(watcher);
    clearInterval(fade);
    for (const player of [current, old]) if (player) silence(player);
    watcher = fade = undefined;
    current = old = null;
  },
};

/** The next start tries again. */
function refused(): void {
  isStarted = false;
}

function silence(player: HTMLAudioElement): void {
  player.pause();
  player.currentTime = 0;
}

function goRound(): void {
  if (!current || old) return;
  const { duration, currentTime } = current;
  // Until the file is there its length is no number.
  if (!(duration > 0) || currentTime < duration - OVERLAP) return;
  const next = musicPlayer(FILE, 0, () => {});
  if (!next) return;
  play(next, () => {});
  old = current;
  current = next;
  const since = Date.now();
  fade = setInterval(() => crossFade((Date.now() - since) / (OVERLAP * 1000)), FADE_EVERY);
}

function crossFade(share: number): void {
  const k = Math.min(1, share);
  if (current) current.volume = VOLUME * k;
  if (old) old.volume = VOLUME * (1 - k);
  if (k < 1) return;
  clearInterval(fade);
  if (old) silence(old);
  old = null;
}
