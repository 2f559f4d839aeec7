import { Mp3Encoder } from '@breezystack/lamejs';

/**
 * Runs beside the page, which stays free for the member's finger. Each slice of a song is answered
 * with its piece of the MP3; an empty one ends the song.
 */
export interface Slice {
  /** Each channel has a list of its own. */
  samples: Float32Array[];
  rate: number;
  kbit: number;
}

const BLOCK = 1152;
let encoder: Mp3Encoder | undefined;

globalThis.onmessage = ({ data }: MessageEvent<Slice>) => {
  const [left, right = left] = data.samples;
  encoder ??= new Mp3Encoder(data.samples.length, data.rate, data.kbit);
  const pieces: BlobPart[] = [];
  if (!left || !right) pieces.push(new Uint8Array(encoder.flush()));
  else {
    for (let at = 0; at < left.length; at += BLOCK) {
      const block = (channel: Float32Array) => to16Bit(channel.subarray(at, at + BLOCK));
      pieces.push(new Uint8Array(encoder.encodeBuffer(block(left), block(right))));
    }
  }
  globalThis.postMessage(new Blob(pieces));
};

function to16Bit(samples: Float32Array): Int16Array {
  // Storing in the list cuts toward zero.
  return Int16Array.from(samples, (sample) => {
    const held = Math.max(-1, Math.min(1, sample));
    return held * (held < 0 ? 0x8000 : 0x7fff);
  });
}
