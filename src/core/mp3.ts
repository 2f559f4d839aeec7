import { wait } from './http';

const SMALLEST = 700 * 1024;
const LARGEST = 30 * 1024 * 1024;
/** An MP3 that saves less is not worth its loss of quality. */
const WORTHWHILE = 0.92;
const RATE = 44_100;
const KBIT = 96;
const BLOCK = 1152;
/** The page gets a turn after so many blocks, and while somebody looks at it after so many ms. */
const SLICE_BLOCKS = 80;
const SLICE_TIME = 8;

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

/** On the page's own thread, but in slices so short that taps do not wait for them. */
async function encode(sound: AudioBuffer, signal: AbortSignal): Promise<Blob | null> {
  const { Mp3Encoder } = await import('@breezystack/lamejs');
  await wait(0);
  const encoder = new Mp3Encoder(sound.numberOfChannels, RATE, KBIT);
  const left = sound.getChannelData(0);
  const right = sound.numberOfChannels > 1 ? sound.getChannelData(1) : left;
  const pieces: BlobPart[] = [];
  let blocks = SLICE_BLOCKS;
  let begun = 0;
  for (let at = 0; at < sound.length; at += BLOCK) {
    if (blocks === SLICE_BLOCKS || (!document.hidden && performance.now() - begun > SLICE_TIME)) {
      await wait(0);
      if (signal.aborted) return null;
      blocks = 0;
      begun = performance.now();
    }
    const samples = (channel: Float32Array) => to16Bit(channel.subarray(at, at + BLOCK));
    pieces.push(new Uint8Array(encoder.encodeBuffer(samples(left), samples(right))));
    blocks++;
  }
  pieces.push(new Uint8Array(encoder.flush()));
  return new Blob(pieces, { type: 'audio/mpeg' });
}

function to16Bit(samples: Float32Array): Int16Array {
  // Storing in the list cuts toward zero.
  return Int16Array.from(samples, (sample) => {
    const held = Math.max(-1, Math.min(1, sample));
    return held * (held < 0 ? 0x8000 : 0x7fff);
  });
}
