import { number } from '../../core/read';
import { isSounding, postAudioPlaying } from '../../media/audio-state';
import { isRadioHandedOff } from '../../media/hand-off';
import type { Situation } from './situations';
import { changed, listenPlaying, serverNowPos, session } from './state';

/**
 * Two players take turns: while one plays a song, the other has the next one ready, so that no silence
 * lies between them. Neither is part of the page, so no repaint and no change of page can stop it.
 */
export const deck = {
  primary: null as HTMLAudioElement | null,
  backup: null as HTMLAudioElement | null,
  /** Plays the last moments of its song while the next one has begun. */
  ending: null as HTMLAudioElement | null,
  load: 'idle' as 'idle' | 'loading' | 'ready' | 'error',
  /** How often a song that fails is still asked for again. */
  retries: 0,
  /** It had to stop, and may be behind when it plays again. */
  interrupted: false,
};

export function audio(): HTMLAudioElement | null {
  return deck.primary;
}

/** It can be heard. */
export function isPlaying(): boolean {
  return listenPlaying() && isSounding(deck.primary);
}

type PlayerEvents = Readonly<Partial<Record<keyof HTMLMediaElementEventMap, () => void>>>;
const heard: PlayerEvents[] = [];

/** What happens to the song that plays. Whatever the other player says concerns nobody. */
export function onPlayer(events: PlayerEvents): void {
  heard.push(events);
}

export function ensurePrimary(): HTMLAudioElement {
  deck.primary ??= newPlayer();
  return deck.primary;
}

export function ensureBackup(): HTMLAudioElement {
  deck.backup ??= newPlayer();
  return deck.backup;
}

function newPlayer(): HTMLAudioElement {
  const player = new Audio();
  player.preload = 'auto';
  for (const events of heard) {
    for (const [name, run] of Object.entries(events)) {
      player.addEventListener(name, () => {
        if (player === deck.primary) run();
      });
    }
  }
  player.addEventListener('play', () => {
    // The phone starts what it remembers as playing, though the song has changed hands meanwhile.
    if (player === deck.backup && player !== deck.ending) player.pause();
  });
  return player;
}

/** They play as soon as it is known how long their song is. */
export const waitsForMetadata: WeakSet<HTMLAudioElement> = new WeakSet();

export function loadInto(player: HTMLAudioElement, address: string, autoplay: boolean): void {
  if (!address) return;
  // Compared with what was asked for: the player itself names addresses in its own way.
  if (player.dataset.src !== address) {
    player.dataset.src = address;
    player.src = address;
  }
  if (!autoplay) return;
  if (player.readyState < HTMLMediaElement.HAVE_METADATA) waitsForMetadata.add(player);
  else start();
}

export function start(): void {
  seekToState();
  void tryPlay();
}

/** Whether it plays. Phones refuse sound that nobody has asked for with a finger. */
export async function tryPlay(): Promise<boolean> {
  if (isRadioHandedOff()) return false;
  if (postAudioPlaying()) {
    // The member has chosen that song since. The next look at the server after its end tries again.
    deck.interrupted = true;
    return false;
  }
  try {
    await ensurePrimary().play();
    return true;
  } catch (error) {
    // Else another song has taken its place, or it does not load: nothing was refused.
    const isRefused = error instanceof DOMException && error.name === 'NotAllowedError';
    if (isRefused && session.state) show('gestureNeeded');
    return false;
  }
}

/** The smallest step (s) that is worth a break in the sound; the rest is a matter of pace. */
const WORTH_A_SEEK = 0.6;

export function seekToState(): void {
  const player = deck.primary;
  const duration = number(player?.duration);
  if (!player || !session.state || duration <= 0) return;
  const now = serverNowPos();
  const target = now > duration - 1 ? now % duration : now;
  if (Math.abs(player.currentTime - target) > WORTH_A_SEEK) player.currentTime = target;
}

export function emptyPlayers(): void {
  Object.assign(deck, { ending: null, load: 'idle', retries: 0, interrupted: false });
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
