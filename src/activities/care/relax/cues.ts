import { Store } from '../../../core/document/store';
import { audioOutput, Sfx } from '../../../core/sound/tap-sound';
import { isOtherAppHeard } from '../../../shell/phone/music';

/**
 * Soft tones for those who follow with closed eyes: up to breathe in, one to hold, down to breathe out,
 * a bell for the next part of the body. Frequencies in Hz, taken from the notes of the evening music.
 */
const CUES = {
  inhale: [392, 523.25],
  hold: [523.25],
  exhale: [523.25, 392],
  part: [440],
  end: [523.25, 440, 392, 261.63],
} as const;

const APART = 0.34;
const RINGS = 1.6;
const LOUDNESS = 0.07;

/** Whoever has switched the app's sounds off reads along instead. */
export function cue(name: keyof typeof CUES): void {
  const isSilent = !Sfx.enabled() || Store.get().settings.sound === false || isOtherAppHeard();
  const output = isSilent ? null : audioOutput();
  if (!output) return;
  for (const [i, pitch] of CUES[name].entries())
    ring(output, pitch, output.currentTime + i * APART);
}

function ring(output: AudioContext, pitch: number, start: number): void {
  const voice = output.createOscillator();
  const volume = output.createGain();
  voice.frequency.value = pitch;
  volume.gain.setValueAtTime(0.0001, start);
  volume.gain.exponentialRampToValueAtTime(LOUDNESS, start + 0.09);
  volume.gain.exponentialRampToValueAtTime(0.0001, start + RINGS);
  voice.connect(volume).connect(output.destination);
  voice.start(start);
  voice.stop(start + RINGS);
}
