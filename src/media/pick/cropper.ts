import './crop.css';
import { canvasPicture } from '../../core/files/canvas-picture';
import { byId, elementOf } from '../../core/markup/dom';
import { html } from '../../core/markup/html';
import { putOnTop, takeAway } from '../../shell/frame/on-top';
import { toast } from '../../shell/frame/toast';
import {
  type Crop,
  cropOf,
  cutOf,
  LEAST_ZOOM,
  MOST_ZOOM,
  placeOf,
  type Size,
  settled,
} from './crop';

interface Output extends Size {
  quality: number;
}
const FACE: Output = { width: 360, height: 360, quality: 0.86 };
const BACKGROUND: Output = { width: 1600, height: 900, quality: 0.92 };

const WIDEST = 300;
const MARGIN = 60;
const FADE = 200;

/**
 * Lets the member choose the part of a picture that their face or background shows. `done` gets it as a
 * data address, and is not called when they give up.
 */
export function cropAvatar(
  picture: string,
  done: (cropped: string) => void,
  ratio = 1,
  title = '调整头像',
): void {
  const across = Math.max(280, window.innerWidth || 360) - MARGIN;
  const upright = Math.max(280, window.innerHeight) - 2 * MARGIN;
  const width = Math.min(WIDEST, Math.round(Math.min(across, upright * ratio)));
  const height = Math.round(width / ratio);
  const isFace = ratio === 1;
  const layer = elementOf(html`
    <div class="crop-modal" role="dialog" aria-modal="true" aria-label="${title}">
      <div class="crop-panel">
        <h3>${title}</h3>
        <div class="${isFace ? 'crop-frame' : 'crop-frame bg'}" id="cropFrame" style="width: ${width}px; height: ${height}px">
          <img id="cropImg" src="${picture}" alt="" draggable="false">
        </div>
        <p>拖动图片调整位置，用滑杆缩放</p>
        <label class="crop-zoom"><span aria-hidden="true">−</span><input id="cropZoom" type="range" min="${LEAST_ZOOM}" max="${MOST_ZOOM}" value="${LEAST_ZOOM}" aria-label="缩放"><span aria-hidden="true">＋</span></label>
        <div class="crop-acts">
          <button type="button" class="btn" id="cropCancel">取消</button>
          <button type="button" class="btn btn-primary" id="cropOk" disabled>使用这张</button>
        </div>
      </div>
    </div>`);
  byId('frame')?.append(layer);
  requestAnimationFrame(() => layer.classList.add('show'));

  const close = (): void => {
    takeAway(entry);
    layer.classList.remove('show');
    setTimeout(() => layer.remove(), FADE);
  };
  const entry = { element: layer, back: close, close, isOfPage: true } as const;
  putOnTop(entry);
  layer.querySelector('#cropCancel')?.addEventListener('click', close);
  bindCrop(layer, close, async (image, crop) => {
    close();
    done(await cut(image, crop, isFace ? FACE : BACKGROUND).catch(() => keepWhole(picture)));
  });
}

function bindCrop(
  layer: HTMLElement,
  close: () => void,
  use: (image: HTMLImageElement, crop: Crop) => void,
): void {
  const frame = layer.querySelector<HTMLElement>('#cropFrame');
  const image = layer.querySelector<HTMLImageElement>('#cropImg');
  const zoom = layer.querySelector<HTMLInputElement>('#cropZoom');
  const ok = layer.querySelector<HTMLButtonElement>('#cropOk');
  if (!frame || !image || !zoom || !ok) return;

  let crop: Crop | null = null;
  const place = (next: Crop): void => {
    crop = next;
    const { left, top, width, height } = placeOf(next);
    image.style.cssText = `width: ${width}px; height: ${height}px; transform: translate(${left}px, ${top}px);`;
  };
  image.onerror = () => {
    close();
    toast('这张图片打不开，请换一张');
  };
  image.onload = () => {
    const { clientWidth: width, clientHeight: height } = frame;
    const { naturalWidth, naturalHeight } = image;
    place(cropOf({ width, height }, { width: naturalWidth || 300, height: naturalHeight || 300 }));
    ok.disabled = false;
  };
  zoom.addEventListener('input', () => {
    const percent = Number(zoom.value);
    const way = (100 * (percent - LEAST_ZOOM)) / (MOST_ZOOM - LEAST_ZOOM);
    zoom.style.setProperty('--zoomed', `${way}%`);
    if (crop) place(settled(crop, { zoom: percent }));
  });
  ok.addEventListener('click', () => crop && use(image, crop), { once: true });

  let from: PointerEvent | null = null;
  frame.addEventListener('pointerdown', (event) => {
    frame.setPointerCapture(event.pointerId);
    from = event;
  });
  frame.addEventListener('pointermove', (event) => {
    // A second finger would pull the picture to and fro.
    if (!crop || from?.pointerId !== event.pointerId) return;
    const { x, y } = crop.pan;
    const pan = { x: x + event.clientX - from.clientX, y: y + event.clientY - from.clientY };
    from = event;
    place(settled(crop, { pan }));
  });
  const release = (): void => {
    from = null;
  };
  frame.addEventListener('pointerup', release);
  frame.addEventListener('pointercancel', release);
}

async function cut(
  image: HTMLImageElement,
  crop: Crop,
  { width, height, quality }: Output,
): Promise<string> {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const part = cutOf(crop);
  const context = canvas.getContext('2d', { alpha: false });
  if (!context) throw new Error('cropper: nothing to draw on');
  context.fillStyle = '#fff';
  context.fillRect(0, 0, width, height);
  context.imageSmoothingQuality = 'high';
  context.drawImage(image, part.x, part.y, part.width, part.height, 0, 0, width, height);
  return canvasPicture(canvas, 'image/jpeg', quality);
}

function keepWhole(picture: string): string {
  toast('裁剪失败，已使用原图');
  return picture;
}
