import { attempt } from '../core/base/attempt';
import { withParameter } from '../core/markup/media-address';

/** How long one picture of a GIF may stand, in ms. */
const SHORTEST = 80;
const LONGEST = 2000;
const WHEN_UNKNOWN = 100;
/** Browsers that cannot take a GIF apart play it on their own for so long. */
const ON_ITS_OWN = 8000;

/** Plays the GIF of the viewer exactly once. Gives the way to end it early. */
export function playGifOnce(
  layer: HTMLElement,
  button: HTMLButtonElement,
  address: string,
): () => void {
  const surface = layer.querySelector('canvas');
  const still = layer.querySelector('img');
  const poster = still?.src ?? '';
  let isStopped = false;
  let timer = 0;
  let decoder: ImageDecoder | null = null;

  const showSurface = (on: boolean): void => {
    if (surface) surface.hidden = !on;
    if (still) still.hidden = on;
  };
  const stop = (): void => {
    if (isStopped) return;
    isStopped = true;
    clearTimeout(timer);
    attempt(() => decoder?.close());
    showSurface(false);
    if (!still) return;
    // The poster may be missing again, and then falls back again.
    delete still.dataset.fb;
    still.src = poster;
  };
  const finish = (): void => {
    if (isStopped) return;
    stop();
    button.disabled = false;
    button.textContent = '重播动图';
  };
  const playByItself = (): void => {
    showSurface(false);
    if (still) still.src = anew(address);
    timer = window.setTimeout(finish, ON_ITS_OWN);
  };
  const showFrame = async (index: number, count: number): Promise<void> => {
    const picture = (await decoder?.decode({ frameIndex: index }))?.image;
    if (isStopped || !picture || !surface) {
      picture?.close();
      finish();
      return;
    }
    const lasts = durationOf(picture);
    draw(surface, picture, index === 0);
    picture.close();
    const next = (): void => {
      if (index + 1 < count) showFrame(index + 1, count).catch(finish);
      else finish();
    };
    timer = window.setTimeout(next, lasts);
  };
  const playFrames = async (): Promise<void> => {
    const reply = await fetch(address, { cache: 'no-store' });
    if (!reply.ok) throw new Error(`gif: ${reply.status}`);
    const data = await reply.arrayBuffer();
    if (isStopped) return;
    decoder = new ImageDecoder({ data, type: 'image/gif' });
    await decoder.tracks.ready;
    const count = decoder.tracks.selectedTrack?.frameCount ?? 0;
    if (isStopped) return;
    if (!count) throw new Error('gif: no pictures');
    showFrame(0, count).catch(finish);
  };

  button.disabled = true;
  button.textContent = '播放中…';
  showSurface(true);
  if (!('ImageDecoder' in window)) playByItself();
  else {
    playFrames().catch(() => {
      if (!isStopped) playByItself();
    });
  }
  return stop;
}

/** In ms; the decoder counts in microseconds. */
export function durationOf({ duration }: Pick<VideoFrame, 'duration'>): number {
  if (!duration) return WHEN_UNKNOWN;
  return Math.min(LONGEST, Math.max(SHORTEST, Math.round(duration / 1000)));
}

function draw(surface: HTMLCanvasElement, picture: VideoFrame, isFirst: boolean): void {
  if (isFirst) {
    surface.width = picture.displayWidth || picture.codedWidth || 1;
    surface.height = picture.displayHeight || picture.codedHeight || 1;
  }
  surface.getContext('2d')?.drawImage(picture, 0, 0, surface.width, surface.height);
}

/** Only a new address makes the browser begin with the first picture. */
function anew(address: string): string {
  return address.startsWith('data:') ? address : withParameter(address, 'play', Date.now());
}
