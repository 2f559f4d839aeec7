import { extractMotionVideo } from './motion-photo';
import { shrinkPicture, type Target } from './shrink-picture';

/**
 * Runs beside the page: a large photo would hold it up for as long as a tap may wait. Answers with a
 * smaller picture or with the clip of a motion photo; null when there is none.
 */
export interface PictureJob {
  file: Blob;
  /** Without a target the clip of a motion photo is wanted. */
  target?: Target;
}

globalThis.onmessage = async ({ data: { file, target }, ports }: MessageEvent<PictureJob>) => {
  const work = target ? shrinkPicture(file, target) : clipOf(file);
  ports[0]?.postMessage(await work.catch(() => null));
};

async function clipOf(file: Blob): Promise<Blob | null> {
  const clip = extractMotionVideo(await file.arrayBuffer());
  return clip && new Blob([clip], { type: 'video/mp4' });
}
