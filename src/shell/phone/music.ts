import { attempt } from '../../core/base/attempt';

/**
 * What sounds on a page or in a game, besides the players that everybody knows. It falls silent while the
 * app is away and goes on, if it still applies, when the member is back.
 */
export interface Music {
  pause(): void;
  resume(): void;
  /** It also gives way to another app that wants to be heard. */
  yields?: true;
}

const known = new Set<Music>();

/** Once for each, when its room loads. */
export function addMusic(music: Music): void {
  known.add(music);
}

export function pauseMusic(which: (music: Music) => boolean = () => true): void {
  for (const music of known) if (which(music)) attempt(music.pause);
}

export function resumeMusic(): void {
  for (const music of known) attempt(music.resume);
}
