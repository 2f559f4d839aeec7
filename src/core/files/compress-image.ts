import { startWorker } from '../markup/dom';
import { noteLocalPicture } from '../markup/local-pictures';
import { dataUrl } from './canvas-picture';
import type { PictureJob } from './picture-worker';
import workerAddress from './picture-worker?worker&url';
import { shrinkPicture, type Target } from './shrink-picture';

/**
 * Makes a JPEG data address of a picked picture, small enough to store and upload; null when the file
 * is no picture. Full quality is for members who ask for the original.
 */
export async function stillOf(file: Blob, fullQuality = false): Promise<string | null> {
  const target = { longest: fullQuality ? 2560 : 1600, quality: fullQuality ? 0.95 : 0.86 };
  return jpegAddress(file, { ...target, isRead: true }).catch(() => null);
}

/** The same in any size. Rejects when the picture cannot be read or drawn. */
export async function jpegAddress(file: Blob, target: Target): Promise<string> {
  const made = await beside({ file, target }).catch(() => null);
  // Without a network the worker's script may be out of reach. Then the page does it, or says why it cannot.
  const jpeg = made ?? (await shrinkPicture(file, target));
  const address = await dataUrl(jpeg);
  noteLocalPicture(address, jpeg);
  return address;
}

/** For callers that hand on a function instead of waiting for a promise. */
export function compressImage(
  file: Blob,
  done: (dataUrl: string | null) => void,
  fullQuality = false,
): void {
  void stillOf(file, fullQuality).then(done);
}

/** The clip that many phones append to their photos, as a file; null when there is none. */
export async function motionClip(photo: Blob): Promise<Blob | null> {
  return beside({ file: photo });
}

/** Members pick several in a row; then the worker goes, and with it all memory that the pictures took. */
const REST = 5000;

let worker: Worker | null = null;
let jobs = 0;
let resting: ReturnType<typeof setTimeout> | undefined;

function letGo(): void {
  worker?.terminate();
  worker = null;
}

async function beside(job: PictureJob): Promise<Blob | null> {
  clearTimeout(resting);
  worker ??= startWorker(workerAddress);
  const helper = worker;
  const { port1, port2 } = new MessageChannel();
  jobs++;
  try {
    return await new Promise((resolve, reject) => {
      port1.onmessage = ({ data }: MessageEvent<Blob | null>) => resolve(data);
      helper.addEventListener('error', reject);
      helper.postMessage(job, [port2]);
    });
  } catch (error) {
    if (worker === helper) letGo();
    throw error;
  } finally {
    port1.close();
    jobs--;
    if (!jobs) resting = setTimeout(letGo, REST);
  }
}
