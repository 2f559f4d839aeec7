import { Sfx } from '../../core/sound/tap-sound';
import { ensure } from '../state/state';

/** The hut's small sounds: file, volume, speed. */
const CUES = {
  page: ['page', 0.46, 0.76],
  tap: ['tap', 0.2, 1],
  coin: ['coin', 0.35, 1],
  fridge: ['fridge', 0.5, 1],
  eat: ['eat', 0.36, 1],
  door: ['door', 0.3, 0.9],
  shop: ['coin', 0.3, 0.9],
  chat: ['chat', 0.22, 1.08],
  note: ['note', 0.26, 0.68],
  mail: ['mail', 0.34, 0.82],
  error: ['error', 0.2, 0.7],
} as const;

export type Cue = keyof typeof CUES;

/** The tap that every control of the app sounds with is the same touch. */
const SAME_TOUCH = 140;

export function sfx(cue: Cue): void {
  if (!ensure().settings.sfx || (cue === 'tap' && Sfx.recently(SAME_TOUCH))) return;
  const [file, volume, speed] = CUES[cue];
  try {
    const player = new Audio(`zhiri-sfx-${file}.wav`);
    Object.assign(player, { volume, playbackRate: speed, preload: 'auto' });
    player.play().catch(() => {});
  } catch {
    // A phone that cannot sound stays silent.
  }
}
