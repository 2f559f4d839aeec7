import { attempt } from '../../core/base/attempt';
import { AudioBus } from '../../core/sound/audio-bus';
import { stopBgm } from '../../hut/sound/music';
import { mustMusicWait } from '../../media/radio';
import { addMusic, allowMusic } from '../../shell/phone/music';

/** What a game needs of its music, however it loops. */
export interface Music {
  /** Does nothing while it plays. */
  start(): void;
  stop(): void;
}

interface Loop {
  file: string;
  volume: number;
  /** Goes on from where it was stopped instead of from the beginning. */
  goesOn?: boolean;
  /** A refused start is the last word until the music is stopped; others try again when asked. */
  staysRefused?: boolean;
}

/**
 * A file that plays again and again. It belongs to no page and no audio bus, so only its game stops
 * it.
 */
export function loopingMusic({ file, volume, goesOn, staysRefused }: Loop): Music & {
  /** Quieter or back to its own volume while it plays. */
  setVolume(now?: number): void;
} {
  let player: HTMLAudioElement | null = null;
  let isStarted = false;
  let stops = 0;

  const refused = (): void => {
    isStarted = Boolean(staysRefused);
  };
  return {
    start() {
      if (isStarted || mustMusicWait()) return;
      isStarted = true;
      player ??= musicPlayer(file, volume, refused);
      if (!player) return refused();
      player.loop = true;
      player.volume = volume;
      // Stopping a file that still loads reads like a refusal, but nobody has refused anything.
      const before = stops;
      play(player, () => stops === before && refused());
    },
    stop() {
      stops += 1;
      isStarted = false;
      player?.pause();
      if (player && !goesOn) player.currentTime = 0;
    },
    setVolume(now = volume) {
      if (player && !player.paused) player.volume = now;
    },
  };
}

/** A game is opened: whatever else sounds gives way to it. */
export function silenceOthers(): void {
  allowMusic();
  attempt(() => stopBgm());
  attempt(() => AudioBus.stopAll());
}

/** Null on a device without sound. */
export function musicPlayer(
  file: string,
  volume: number,
  failed: () => void,
): HTMLAudioElement | null {
  return (
    attempt(() => {
      const player = new Audio(file);
      player.preload = 'auto';
      player.volume = volume;
      player.addEventListener('error', failed);
      return player;
    }) ?? null
  );
}

/** Browsers refuse sound until the member has touched the page. */
export function play(player: HTMLAudioElement, refused: () => void): void {
  attempt(() => player.play().catch(refused)) ?? refused();
}

/**
 * Music stops when nobody looks at the page, or another app or the radio is heard, and comes back with the
 * member if its game `wants` it then.
 */
export function followPage(music: Music, wants: () => boolean) {
  const pauseForBackground = (): void => music.stop();
  const resumeForBackground = (): void => {
    if (!document.hidden && wants()) music.start();
  };
  addMusic({ pause: pauseForBackground, resume: resumeForBackground });
  document.addEventListener('visibilitychange', () =>
    document.hidden ? pauseForBackground() : resumeForBackground(),
  );
  document.addEventListener('qnl:listen-state', ({ detail }) =>
    detail.playing ? pauseForBackground() : resumeForBackground(),
  );
  window.addEventListener('pagehide', pauseForBackground);
  return { pauseForBackground, resumeForBackground };
}
