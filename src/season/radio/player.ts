import { tell } from '../../core/native';
import { number } from '../../core/read';
import { isSounding } from '../../media/audio-state';
import { steadyNow } from './clock';
import { pace } from './pace';
import type { Situation } from './situations';
import {
  changed,
  current,
  type Listening,
  listenPlaying,
  placedBy,
  serverNowPos,
  session,
  setState,
} from './state';
import { wrapped } from './timeline';
import { FALLBACK, trackUrl, withFallback } from './track';

/**
 * Two players take turns: while one plays a song, the other has the next one ready, so that no silence
 * lies between them. Neither is part of the page, so no repaint and no change of page can stop it.
 */
const deck = {
  primary: null as HTMLAudioElement | null,
  backup: null as HTMLAudioElement | null,
  load: 'idle' as 'idle' | 'loading' | 'ready' | 'error',
  /** How often a song that fails is still asked for again. */
  retries: 0,
  retryTimer: 0,
  /** It had to stop, and may be behind when it plays again. */
  interrupted: false,
  revivedAt: Number.NEGATIVE_INFINITY,
  alignedAt: Number.NEGATIVE_INFINITY,
  /** For whoever looks for a fault. */
  seeks: 0,
};

export { deck };

export function audio(): HTMLAudioElement | null {
  return deck.primary;
}

/** It can be heard. */
export function isPlaying(): boolean {
  return listenPlaying() && isSounding(deck.primary);
}

function ensurePrimary(): HTMLAudioElement {
  deck.primary ??= newPlayer();
  return deck.primary;
}

function ensureBackup(): HTMLAudioElement {
  deck.backup ??= newPlayer();
  return deck.backup;
}

function newPlayer(): HTMLAudioElement {
  const player = new Audio();
  player.preload = 'auto';
  const events: readonly (readonly [string, () => void])[] = [
    ['loadedmetadata', onMetadata],
    ['error', onTrackError],
    ['ended', advanceTrack],
    ['waiting', () => onHalt('waiting')],
    ['stalled', () => onHalt('stalled')],
    ['playing', onPlaying],
    ['timeupdate', prepareChange],
    ['pause', onPause],
  ];
  for (const [name, run] of events) {
    player.addEventListener(name, () => {
      // The other one only makes ready; nobody tells it to play.
      if (player === deck.primary) run();
    });
  }
  player.addEventListener('play', () => {
    if (player === deck.backup && player !== ending) player.pause();
  });
  return player;
}

/** Plays the song as soon as it is known how long it is. */
const waitsForMetadata = new WeakSet<HTMLAudioElement>();

function loadInto(player: HTMLAudioElement, address: string, autoplay: boolean): void {
  if (!address) return;
  // Compared with what was asked for: the player itself names addresses in its own way.
  if (player.dataset.src !== address) {
    player.dataset.src = address;
    player.src = address;
  }
  if (!autoplay) return;
  if (player.readyState >= HTMLMediaElement.HAVE_METADATA) {
    seekToState(player);
    tryPlay();
  } else waitsForMetadata.add(player);
}

export function loadTrack(autoplay: boolean): void {
  const address = trackUrl(current());
  if (!address) return;
  deck.retries = 1;
  const player = ensurePrimary();
  // The same song is not asked for again: it may be playing.
  if (player.dataset.src !== address) {
    Object.assign(deck, { load: 'loading', interrupted: true });
  }
  loadInto(player, address, autoplay && listenPlaying());
  schedulePrebuffer();
  refresh();
}

/** The same song again, for one that did not come. */
export function reloadCurrent(): void {
  const track = current();
  if (!track) return;
  const player = ensurePrimary();
  delete player.dataset.src;
  loadInto(player, trackUrl(track), listenPlaying());
}

export function retryByHand(): void {
  Object.assign(deck, { retries: 1, load: 'loading' });
  reloadCurrent();
  changed();
}

/** Whether it plays. Phones refuse sound that nobody has asked for with a finger. */
export async function tryPlay(): Promise<boolean> {
  try {
    await ensurePrimary().play();
    return true;
  } catch (error) {
    // Another song has taken its place: nothing was refused.
    const isRefused = error instanceof DOMException && error.name === 'NotAllowedError';
    if (isRefused && session.state) show('gestureNeeded');
    return false;
  }
}

/** The smallest step (s) that is worth a break in the sound; the rest is a matter of pace. */
const WORTH_A_SEEK = 0.6;

export function seekToState(player: HTMLAudioElement | null = deck.primary): void {
  const duration = number(player?.duration);
  if (!player || !session.state || duration <= 0) return;
  const now = serverNowPos();
  const target = now > duration - 1 ? now % duration : now;
  if (Math.abs(player.currentTime - target) > WORTH_A_SEEK) player.currentTime = target;
}

/** So far (s) a player may be off before a look at the server moves it. */
const SEEK_DRIFT = 8;
let lastPlaying: boolean | null = null;

/** Brings the player in line with what everybody hears. */
export function syncAudio(force: boolean): void {
  const { state } = session;
  const player = ensurePrimary();
  if (!state || !current()) return;
  if (player.dataset.src !== trackUrl(current())) {
    loadTrack(false);
    return;
  }
  const isChanged = lastPlaying !== null && lastPlaying !== state.playing;
  const drift = Math.abs(player.currentTime - serverNowPos());
  const isReady = player.readyState >= HTMLMediaElement.HAVE_METADATA;
  if (isReady && (force || isChanged || drift > SEEK_DRIFT)) {
    seekToState(player);
    deck.seeks++;
  }
  lastPlaying = state.playing;
  if (!state.playing) {
    player.pause();
    show('serverPaused');
  } else if (player.paused && !waitsForMetadata.has(player)) void tryPlay();
}

/** Called every second: small differences vanish without a break in the sound. */
export function keepPace(): void {
  const { primary } = deck;
  if (primary && isPlaying() && !primary.seeking && !ending) {
    primary.playbackRate = pace(primary.currentTime - serverNowPos(), primary.playbackRate);
  }
}

function onMetadata(): void {
  const player = ensurePrimary();
  const { state } = session;
  const track = current();
  const real = number(player.duration);
  if (state && track && real > 0 && Math.abs(real - track.duration) > 2) {
    replaceCurrent({ ...track, duration: Math.round(real * 10) / 10 });
  }
  deck.load = 'ready';
  if (waitsForMetadata.delete(player)) {
    seekToState(player);
    void tryPlay();
  }
  changed();
}

function replaceCurrent(track: NonNullable<ReturnType<typeof current>>): void {
  const { state } = session;
  if (state) state.queue = state.queue.map((one, i) => (i === state.index ? track : one));
}

const WAITS = [4000, 2000, 1000];

/** Once more, then a song that every phone has, then the member is asked. */
function onTrackError(): void {
  const track = current();
  if (!ensurePrimary().dataset.src || !track) return;
  if (deck.retries > 0) {
    deck.retries--;
    deck.load = 'loading';
    clearTimeout(deck.retryTimer);
    deck.retryTimer = window.setTimeout(() => {
      if (session.state) reloadCurrent();
    }, WAITS[deck.retries]);
  } else {
    deck.load = 'error';
    if (trackUrl(track) !== FALLBACK) {
      replaceCurrent(withFallback(track));
      reloadCurrent();
    }
  }
  changed();
}

function onHalt(situation: 'waiting' | 'stalled'): void {
  if (!listenPlaying()) return;
  if (situation === 'waiting') deck.interrupted = true;
  if (situation === 'waiting' || !isSounding(deck.primary)) show(situation);
}

/** Not again so soon (ms): on a slow line every seek halts the player anew. */
const ALIGNED_FOR = 10_000;

function onPlaying(): void {
  deck.load = 'ready';
  if (!listenPlaying()) return;
  if (deck.interrupted && steadyNow() - deck.alignedAt > ALIGNED_FOR) {
    deck.alignedAt = steadyNow();
    seekToState();
  }
  deck.interrupted = false;
  show('playing');
}

const REVIVED_FOR = 1200;
const REVIVE_AFTER = 360;

/** Neither the member nor the server has asked for it, so the phone must have. */
function onPause(): void {
  const player = ensurePrimary();
  if (deck.load === 'loading' || waitsForMetadata.has(player) || !player.dataset.src) return;
  if (!listenPlaying()) {
    tell('setBackgroundPlay', false);
    return;
  }
  if (!player.ended) deck.interrupted = true;
  const isSudden = !document.hidden && !player.ended && steadyNow() - deck.revivedAt >= REVIVED_FOR;
  if (!isSudden) {
    if (!player.ended) show('paused');
    return;
  }
  deck.revivedAt = steadyNow();
  show('reviving');
  setTimeout(() => {
    if (player !== deck.primary || !listenPlaying() || document.hidden) return;
    if (player.paused && !player.ended) player.play().catch(() => show('paused'));
  }, REVIVE_AFTER);
}

/** The song that plays its last moments while the next one has begun. */
let ending: HTMLAudioElement | null = null;
let changeTimer = 0;

/** A player takes so long (ms) from the word to the sound. */
const START = 30;
const SOON = 1200;

/** Timers are finer than the player's own word of its end. */
function prepareChange(): void {
  const player = ensurePrimary();
  const left = ((player.duration - player.currentTime) / player.playbackRate) * 1000;
  if (changeTimer || !isPlaying() || !(left < SOON)) return;
  changeTimer = window.setTimeout(
    () => {
      changeTimer = 0;
      const isNearEnd = player.duration - player.currentTime < SOON / 1000;
      if (player === deck.primary && isPlaying() && isNearEnd && isNextReady()) advanceTrack();
    },
    Math.max(0, left - START),
  );
}

function nextAddress(): string {
  const { state } = session;
  return state ? trackUrl(state.queue[wrapped(state.index + 1, state.queue.length)]) : '';
}

function isNextReady(): boolean {
  const { backup } = deck;
  const isThere = (backup?.readyState ?? 0) >= HTMLMediaElement.HAVE_CURRENT_DATA;
  return isThere && backup?.dataset.src === nextAddress();
}

/** The phone goes on by itself; the server's next word corrects it where it is elsewhere. */
function advanceTrack(): void {
  const { state } = session;
  if (!state?.queue.length) return;
  const isReady = isNextReady();
  const next = wrapped(state.index + 1, state.queue.length);
  setState({ index: next, playing: true, ...nextBeginning(state) });
  Object.assign(deck, { retries: 1, load: 'loading' });
  if (isReady) takeTurns();
  else loadInto(ensurePrimary(), trackUrl(current()), true);
  schedulePrebuffer();
  refresh();
}

/** So far (s) the server's clock and a song's true length may be apart. */
const TRUSTED = 2;

/** By the server's clock the next song begins where this one ends, whatever this phone was busy with. */
function nextBeginning({
  began,
  queue,
  index,
}: Listening): Pick<Listening, 'began' | 'position' | 'receivedAt'> {
  const length = (queue[index]?.duration ?? 0) * 1000;
  if (began && length) {
    const next = placedBy({ from: began.from + length, to: began.to + length });
    if (Math.abs(next.position) < TRUSTED) return next;
  }
  return { began: null, position: 0, receivedAt: steadyNow() };
}

function takeTurns(): void {
  const { primary, backup } = deck;
  if (!primary || !backup) return;
  ending = primary.ended ? null : primary;
  Object.assign(deck, { primary: backup, backup: primary, load: 'ready' });
  primary.playbackRate = 1;
  void tryPlay();
}

/** Enough for the last moments of a song. */
const ENDING = 400;

/** Fetches the next song while this one plays. */
export function schedulePrebuffer(): void {
  const prepare = (): void => {
    ending = null;
    const address = nextAddress();
    if (address) loadInto(ensureBackup(), address, false);
  };
  if (ending) setTimeout(prepare, ENDING);
  else prepare();
}

export function emptyPlayers(): void {
  clearTimeout(deck.retryTimer);
  clearTimeout(changeTimer);
  changeTimer = 0;
  ending = null;
  lastPlaying = null;
  Object.assign(deck, { retries: 0, load: 'idle', interrupted: false });
  for (const player of [deck.primary, deck.backup]) if (player) clearPlayer(player);
}

/** Without a source the phone gives its memory back. */
function clearPlayer(player: HTMLAudioElement): void {
  waitsForMetadata.delete(player);
  delete player.dataset.src;
  player.pause();
  player.playbackRate = 1;
  player.removeAttribute('src');
  player.load();
}

export function show(situation: Situation): void {
  session.situation = situation;
  changed();
}

/** What the bar says while nothing special happens. */
export function refresh(): void {
  if (!listenPlaying()) show('paused');
  else show(deck.primary && !deck.primary.paused ? 'playing' : 'connecting');
}
