import { attempt } from '../../core/base/attempt';

/**
 * What sounds on a page or in a game, besides the players that everybody knows. It falls silent while the
 * app is away or another one is heard, and goes on, if it still applies, when the member is back.
 */
export interface Music {
  pause(): void;
  resume(): void;
}

const known = new Set<Music>();

/** Once for each, when its room loads. */
export function addMusic(music: Music): void {
  known.add(music);
}

export function pauseMusic(): void {
  for (const music of known) attempt(music.pause);
}

export function resumeMusic(): void {
  for (const music of known) attempt(music.resume);
}

/**
 * Another app is heard, such as a call, and no phone says when it ends. What sounds here by itself waits until the
 * member comes back from elsewhere or asks for it: by a switch, or by opening what it belongs to.
 */
let isOtherHeard = false;

export function isOtherAppHeard(): boolean {
  return isOtherHeard;
}

export function yieldToOtherApp(): void {
  isOtherHeard = true;
  pauseMusic();
}

/** Starts nothing by itself. */
export function allowMusic(): void {
  isOtherHeard = false;
}
