import { attempt } from '../../core/base/attempt';
import { audioOutput } from '../../core/sound/tap-sound';

/** How loud a voice gets, and how soon (s) it is there and gone again. */
interface Envelope {
  peak: number;
  rise?: number;
  fall: number;
  /** Seconds from now. */
  at?: number;
}

interface Tone extends Envelope {
  pitch: number;
  wave?: OscillatorType;
  slide?: { to: number; over: number; even?: boolean };
  /** Dulled: only what lies below this pitch is heard. */
  below?: number;
}

interface Knock extends Envelope {
  pitch: number;
  /** How much of a pitch the noise has. */
  focus: number;
  /** How long the noise itself takes to die away. */
  burst?: number;
}

/** Sound may only start within a touch: call this on every tap that a board accepts. */
export function wakeSound(): void {
  audioOutput();
}

export const playTone = (tone: Tone): void => sound((output) => sing(output, tone));

/** Wood on wood: a burst of noise around a pitch. */
export const playKnock = (knock: Knock): void => sound((output) => strike(output, knock));

/** She plays on while the app is away, but no phone in a pocket should sound of it. */
function sound(make: (output: AudioContext) => void): void {
  const output = audioOutput();
  if (output && !document.hidden) attempt(() => make(output));
}

function sing(output: AudioContext, tone: Tone): void {
  const { pitch, wave = 'sine', slide, below, ...envelope } = tone;
  const start = output.currentTime + (envelope.at ?? 0);
  const voice = output.createOscillator();
  voice.type = wave;
  voice.frequency.setValueAtTime(pitch, start);
  if (slide?.even) voice.frequency.linearRampToValueAtTime(slide.to, start + slide.over);
  else if (slide) voice.frequency.exponentialRampToValueAtTime(slide.to, start + slide.over);
  play(output, voice, below ? filter(output, 'lowpass', below) : null, start, envelope);
}

function strike(output: AudioContext, knock: Knock): void {
  const { pitch, focus, burst = 0.11, ...envelope } = knock;
  const start = output.currentTime + (envelope.at ?? 0);
  const voice = output.createBufferSource();
  voice.buffer = noise(output, burst);
  play(output, voice, filter(output, 'bandpass', pitch, focus), start, envelope);
}

function play(
  output: AudioContext,
  voice: AudioScheduledSourceNode,
  shape: BiquadFilterNode | null,
  start: number,
  { peak, rise = 0, fall }: Envelope,
): void {
  const volume = output.createGain();
  // What swells fades out gently; a beep that is there at once breaks off.
  const rest = rise ? 0.0001 : 0.001;
  volume.gain.setValueAtTime(rise ? rest : peak, start);
  if (rise) volume.gain.exponentialRampToValueAtTime(peak, start + rise);
  volume.gain.exponentialRampToValueAtTime(rest, start + fall);
  const last = shape ? voice.connect(shape) : voice;
  last.connect(volume).connect(output.destination);
  voice.start(start);
  voice.stop(start + fall + 0.02);
}

function filter(output: AudioContext, type: BiquadFilterType, pitch: number, focus = 1) {
  const shape = output.createBiquadFilter();
  shape.type = type;
  shape.frequency.value = pitch;
  shape.Q.value = focus;
  return shape;
}

const bursts = new Map<number, AudioBuffer>();

function noise(output: AudioContext, seconds: number): AudioBuffer {
  const known = bursts.get(seconds);
  if (known) return known;
  const length = Math.floor(output.sampleRate * seconds);
  const made = output.createBuffer(1, length, output.sampleRate);
  const samples = made.getChannelData(0);
  for (let i = 0; i < length; i++) samples[i] = (Math.random() * 2 - 1) * (1 - i / length) ** 2;
  bursts.set(seconds, made);
  return made;
}
