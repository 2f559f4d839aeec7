/*
 * Plays the sounds of the game: a stone, a refused tap and the end.
 */
import { playKnock, playTone } from '../shared/tones';

/** Wood under a stone; hers is the darker one. */
export function sfxMove(v: 1 | 2): void {
  // The member's stone knocks higher and louder than hers.
  const [knock, body, peak] = v === 1 ? [860, 196, 0.13] : [640, 152, 0.1];
  playKnock({ pitch: knock, focus: 0.9, burst: 0.09, peak: 0.34, rise: 0.004, fall: 0.082 });
  playTone({ pitch: body, peak, rise: 0.004, fall: 0.07 });
}

export function sfxInvalid(): void {
  const slide = { to: 102, over: 0.12, even: true };
  playTone({
    pitch: 132,
    wave: 'triangle',
    slide,
    below: 430,
    peak: 0.045,
    rise: 0.008,
    fall: 0.14,
  });
}

const ENDS = { win: [523.25, 659.25], lose: [329.63, 392], draw: [440] } as const;

export function sfxWin(result: keyof typeof ENDS): void {
  for (const [i, pitch] of ENDS[result].entries()) {
    // Each note starts 0.14 after the one before: a win sounds at 0.05 and 0.19, a draw only at
    // 0.05.
    playTone({ pitch, peak: 0.08, rise: 0.02, fall: 0.22, at: 0.05 + 0.14 * i });
  }
}
