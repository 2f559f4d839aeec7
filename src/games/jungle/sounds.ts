import { attempt } from '../../core/base/attempt';
import { loopingMusic, musicPlayer, play } from '../shared/music';

/** Changes with the files, so that no phone plays an old one. */
const VERSION = '?v=1.2.11e';

/** How loud each sound is. */
const SFX_VOL = {
  step: 0.92,
  capture: 0.88,
  jump: 0.82,
  trap: 0.74,
  undo: 0.68,
  invalid: 0.6,
  win: 0.78,
  lose: 0.66,
} as const;

export const music = loopingMusic({ file: `bgm-jungle.wav${VERSION}`, volume: 0.072 });

/** The music steps back for every sound. */
const DUCKED = { volume: 0.03, ms: 420 };
let duckTimer = 0;

const players = new Map<string, HTMLAudioElement | null>();

export function playSfx(name: keyof typeof SFX_VOL): void {
  if (document.hidden) return;
  const ignore = () => {};
  if (!players.has(name)) {
    players.set(name, musicPlayer(`jungle-${name}.wav${VERSION}`, SFX_VOL[name], ignore));
  }
  const player = players.get(name);
  if (!player) return;
  music.setVolume(DUCKED.volume);
  clearTimeout(duckTimer);
  duckTimer = window.setTimeout(() => music.setVolume(), DUCKED.ms);
  attempt(() => {
    player.currentTime = 0;
  });
  play(player, ignore);
}
