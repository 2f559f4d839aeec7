import { startWorker } from '../markup/dom';
import type { Slice } from './mp3-encoder';
import encoderAddress from './mp3-encoder?worker&url';

const SMALLEST = 700 * 1024;
const LARGEST = 30 * 1024 * 1024;
/** An MP3 that saves less is not worth its loss of quality. */
const WORTHWHILE = 0.92;
const RATE = 44_100;
const KBIT = 96;
/** Samples handed over at once: 80 blocks of the encoder. */
const SLICE = 80 * 1152;

/** The song as a smaller MP3; null when that cannot be had or does not pay. Never fails. */
export async function toMp3(file: Blob, signal: AbortSignal): Promise<Blob | null> {
  if (file.size < SMALLEST || file.size > LARGEST) return null;
  try {
    const limit = file.size * WORTHWHILE;
    const sound = await decode(file);
    // At a fixed rate the length tells the size, before any work is done.
    if (!sound.length || (sound.duration * KBIT * 1000) / 8 >= limit) return null;
    const mp3 = await encode(sound, signal);
    return mp3?.size && mp3.size < limit ? mp3 : null;
  } catch {
    return null;
  }
}

/** One or two channels at the rate of the MP3. */
async function decode(file: Blob): Promise<AudioBuffer> {
  // Decoding for this rate at once spares a second copy of all samples.
  const sound = await new OfflineAudioContext(1, 1, RATE).decodeAudioData(await file.arrayBuffer());
  if (sound.numberOfChannels <= 2) return sound;
  const mixer = new OfflineAudioContext(2, sound.length, RATE);
  const source = mixer.createBufferSource();
  source.buffer = sound;
  source.connect(mixer.destination);
  source.start();
  return mixer.startRendering();
}

async function encode(sound: AudioBuffer, signal: AbortSignal): Promise<Blob | null> {
  const worker = startWorker(encoderAddress);
  const pieces: Blob[] = [];
  const hand = (samples: Float32Array<ArrayBuffer>[]) =>
    new Promise<void>((resolve, reject) => {
      worker.onmessage = ({ data }: MessageEvent<Blob>) => {
        pieces.push(data);
        resolve();
      };
      worker.onerror = reject;
      const slice: Slice = { samples, rate: RATE, kbit: KBIT };
      worker.postMessage(
        slice,
        samples.map((one) => one.buffer),
      );
    });
  try {
    const channels = Array.from({ length: sound.numberOfChannels }, (_, i) =>
      sound.getChannelData(i),
    );
    for (let at = 0; at < sound.length; at += SLICE) {
      if (signal.aborted) return null;
      await hand(channels.map((channel) => channel.slice(at, at + SLICE)));
    }
    await hand([]);
    return new Blob(pieces, { type: 'audio/mpeg' });
  } finally {
    worker.terminate();
  }
}
