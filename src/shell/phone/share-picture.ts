import { offers, tell } from '../../core/base/native';
import { canvasFile, dataUrl } from '../../core/files/canvas-picture';
import { toast } from '../frame/toast';
import { download } from './download';

/** A picture that members show outside the app. */
export interface SharePicture {
  name: string;
  file: Blob;
  /** The same as a data address, for the page and the phone. */
  address: string;
}

export async function drawPicture(
  name: string,
  [width, height]: readonly [width: number, height: number],
  draw: (paper: CanvasRenderingContext2D) => void,
): Promise<SharePicture> {
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width, height });
  const paper = canvas.getContext('2d');
  if (!paper) throw new Error('share-picture: nothing to draw on');
  draw(paper);
  const file = await canvasFile(canvas, 'image/png');
  // Phones keep its memory for long otherwise.
  canvas.width = 0;
  return { name, file, address: await dataUrl(file) };
}

/** Into the phone's gallery, to another app, or among the downloads. */
export function savePicture({ address, name, file }: SharePicture, title: string): void {
  const isKept = offers('saveImage')
    ? tell('saveImage', address)
    : pass(file, name, title) || keep(address, name);
  if (!isKept) toast('保存失败，请截图分享');
}

/** False when the phone passes no such files on. */
function pass(picture: Blob, name: string, title: string): boolean {
  try {
    const files = [new File([picture], name, { type: 'image/png' })];
    if (!navigator.canShare?.({ files })) return false;
    // It also fails when the member changes their mind: that needs no words.
    navigator.share({ files, title }).catch(() => {});
    return true;
  } catch {
    return false;
  }
}

function keep(address: string, name: string): boolean {
  try {
    download(address, name);
    toast('已保存到相册/下载');
    return true;
  } catch {
    return false;
  }
}
