import { loopingMusic } from '../shared/music';
import { playTone } from '../shared/tones';

export const music = loopingMusic({ file: 'bgm-mine.wav', volume: 0.14, goesOn: true });

export const sfxOpen = (): void =>
  playTone({ pitch: 620, wave: 'triangle', peak: 0.035, fall: 0.08 });

/** Higher when a flag is set than when it goes. */
export const sfxFlag = (turned: 'on' | 'off'): void =>
  playTone({ pitch: turned === 'on' ? 880 : 520, wave: 'square', peak: 0.028, fall: 0.07 });

export function sfxBoom(): void {
  playTone({ pitch: 150, wave: 'sawtooth', slide: { to: 60, over: 0.35 }, peak: 0.09, fall: 0.35 });
  playTone({ pitch: 70, slide: { to: 60, over: 0.5 }, peak: 0.08, fall: 0.5 });
}

/** Rises for a win and sinks for anything else. */
export function sfxWin(isWon: boolean): void {
  const notes = isWon ? [523, 659, 784] : [392, 330, 262];
  for (const [i, pitch] of notes.entries())
    playTone({ pitch, peak: 0.05, fall: 0.25, at: 0.12 * i });
}
