import { playKnock, playTone } from '../shared/tones';

/** Pieces on wood: the player's strike a little higher than hers. */
const knock = (pitch: number, peak: number, fall: number, at = 0): void =>
  playKnock({ pitch, focus: 1.1, peak, rise: 0.004, fall, at });
const tone = (pitch: number, peak: number, fall: number, at = 0, rise = 0.015): void =>
  playTone({ pitch, peak, rise, fall, at });

export const sfxSelect = (): void => knock(1180, 0.045, 0.035);

export function sfxMove(red: boolean, capture = false): void {
  knock(red ? 920 : 760, capture ? 0.38 : 0.3, capture ? 0.11 : 0.085);
  knock(red ? 520 : 440, capture ? 0.2 : 0.12, 0.055, 0.035);
  playTone({
    pitch: red ? 232 : 196,
    wave: 'triangle',
    slide: { to: red ? 168 : 142, over: 0.09 },
    peak: capture ? 0.12 : 0.082,
    rise: 0.006,
    fall: capture ? 0.16 : 0.11,
  });
}

export function sfxCapture(red: boolean): void {
  sfxMove(red, true);
  knock(420, 0.13, 0.08, 0.11);
}

export function sfxInvalid(): void {
  const slide = { to: 104, over: 0.13, even: true };
  playTone({
    pitch: 138,
    wave: 'triangle',
    slide,
    below: 480,
    peak: 0.055,
    rise: 0.008,
    fall: 0.15,
  });
  knock(320, 0.035, 0.06);
}

export function sfxCheck(): void {
  knock(920, 0.11, 0.045);
  tone(660, 0.055, 0.18, 0.02);
  tone(990, 0.035, 0.2, 0.11);
}

/** A won game rises by four notes, a lost one sinks by two. */
export function sfxWin(win: boolean): void {
  if (win) {
    for (const [i, pitch] of [523.25, 659.25, 783.99, 1046.5].entries()) {
      tone(pitch, 0.065, 0.3, 0.12 * i, 0.02);
    }
  } else {
    tone(392, 0.055, 0.22);
    tone(330, 0.045, 0.28, 0.18);
  }
}
