import { attempt } from '../../core/attempt';

/** The sounds of pieces on wood, made when they are needed. Without a way to make them the game is silent. */
let context: AudioContext | null = null;
let noise: AudioBuffer | null = null;

/** Phones let sound begin only while a finger is at work: the first tap wakes it. */
export function actx(): AudioContext | null {
  try {
    context ??= new AudioContext();
    if (context.state === 'suspended') void context.resume().catch(() => {});
    return context;
  } catch {
    return null;
  }
}

export const sfxSelect = (): void =>
  play((audio) => clickNoise(audio, audio.currentTime, 1180, 0.045, 0.035));

export const sfxMove = (red: boolean, capture = false): void =>
  play((audio) => {
    const now = audio.currentTime;
    clickNoise(audio, now, red ? 920 : 760, capture ? 0.38 : 0.3, capture ? 0.11 : 0.085);
    clickNoise(audio, now + 0.035, red ? 520 : 440, capture ? 0.2 : 0.12, 0.055);
    const wood = audio.createOscillator();
    wood.type = 'triangle';
    wood.frequency.setValueAtTime(red ? 232 : 196, now);
    wood.frequency.exponentialRampToValueAtTime(red ? 168 : 142, now + 0.09);
    wood.connect(envelope(audio, now, capture ? 0.12 : 0.082, 0.006, capture ? 0.16 : 0.11));
    wood.start(now);
    wood.stop(now + 0.18);
  });

export const sfxCapture = (red: boolean): void => {
  sfxMove(red, true);
  play((audio) => clickNoise(audio, audio.currentTime + 0.11, 420, 0.13, 0.08));
};

export const sfxInvalid = (): void =>
  play((audio) => {
    const now = audio.currentTime;
    const thud = audio.createOscillator();
    thud.type = 'triangle';
    thud.frequency.setValueAtTime(138, now);
    thud.frequency.linearRampToValueAtTime(104, now + 0.13);
    const dull = audio.createBiquadFilter();
    dull.type = 'lowpass';
    dull.frequency.value = 480;
    thud.connect(dull).connect(envelope(audio, now, 0.055, 0.008, 0.15));
    thud.start(now);
    thud.stop(now + 0.17);
    clickNoise(audio, now, 320, 0.035, 0.06);
  });

export const sfxCheck = (): void =>
  play((audio) => {
    const now = audio.currentTime;
    clickNoise(audio, now, 920, 0.11, 0.045);
    tone(audio, now + 0.02, 660, 0.18, 0.055);
    tone(audio, now + 0.11, 990, 0.2, 0.035);
  });

/** A won game rises by four notes, a lost one sinks by two. */
export const sfxWin = (win: boolean): void =>
  play((audio) => {
    const now = audio.currentTime;
    if (win) {
      for (const [i, pitch] of [523.25, 659.25, 783.99, 1046.5].entries()) {
        tone(audio, now + 0.12 * i, pitch, 0.3, 0.065, 0.02);
      }
    } else {
      tone(audio, now, 392, 0.22, 0.055);
      tone(audio, now + 0.18, 330, 0.28, 0.045);
    }
  });

function play(voices: (audio: AudioContext) => void): void {
  const audio = actx();
  if (audio) attempt(() => voices(audio));
}

/** Rises to the volume at `rise` and dies away until `fall`, both from the start. */
function envelope(
  audio: AudioContext,
  start: number,
  volume: number,
  rise: number,
  fall: number,
): AudioNode {
  const gain = audio.createGain();
  gain.gain.setValueAtTime(0.0001, start);
  gain.gain.exponentialRampToValueAtTime(volume, start + rise);
  gain.gain.exponentialRampToValueAtTime(0.0001, start + fall);
  gain.connect(audio.destination);
  return gain;
}

function tone(
  audio: AudioContext,
  start: number,
  pitch: number,
  length: number,
  volume: number,
  rise = 0.015,
): void {
  const voice = audio.createOscillator();
  voice.frequency.value = pitch;
  voice.connect(envelope(audio, start, volume, rise, length));
  voice.start(start);
  voice.stop(start + length + 0.03);
}

/** A piece touches the board: a burst of noise around one pitch. */
function clickNoise(
  audio: AudioContext,
  start: number,
  pitch: number,
  volume: number,
  length: number,
): void {
  const burst = audio.createBufferSource();
  burst.buffer = getNoise(audio);
  const band = audio.createBiquadFilter();
  band.type = 'bandpass';
  band.frequency.value = pitch;
  band.Q.value = 1.1;
  burst.connect(band).connect(envelope(audio, start, volume, 0.004, length));
  burst.start(start);
  burst.stop(start + length + 0.02);
}

function getNoise(audio: AudioContext): AudioBuffer {
  if (noise) return noise;
  const length = Math.floor(audio.sampleRate * 0.11);
  noise = audio.createBuffer(1, length, audio.sampleRate);
  const samples = noise.getChannelData(0);
  for (let i = 0; i < length; i++) samples[i] = (Math.random() * 2 - 1) * (1 - i / length) ** 2;
  return noise;
}
