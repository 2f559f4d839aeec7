import { elementOf } from './dom';
import { attr, html, type Markup } from './html';
import { cdnFile } from './image-cdn';
import { MEDIA_V, mediaServer, withParameter } from './media-address';

/**
 * Pictures that fail are asked for again a few times, then the box around them shows so. Its classes
 * are `is-loading`, `is-loaded` and `is-failed`.
 */
const HOOKS = {
  /** Of posts and comments, in the composer and the viewer: `data-fallback` is tried first. */
  post: { load: imgOk, error: imgPosterError },
  chat: { load: imgOk, error: imgRetry },
  avatar: { load: avatarLoaded, error: avatarError },
  background: { load: bgImgLoaded, error: bgImgError },
} satisfies Record<string, Hooks>;

interface Hooks {
  load?(image: HTMLImageElement): void;
  error(image: HTMLImageElement): void;
}

export type PictureKind = keyof typeof HOOKS;

const hooks = new Map<string, Hooks>(Object.entries(HOOKS));

/** For the `img` in markup: what happens when it has loaded or failed. */
export function pictureHooks(kind: PictureKind): Markup {
  return attr('data-picture', kind);
}

/** Neither event rises from a picture, but both can be caught on their way down. */
export function bindPictureHooks(): void {
  document.addEventListener('load', ({ target }) => run(target, 'load'), true);
  document.addEventListener('error', ({ target }) => run(target, 'error'), true);
}

/** The event of a picture that the phone still has comes late: the page would be seen without it first. */
export function showKeptPictures(page: Element): void {
  for (const image of page.querySelectorAll<HTMLImageElement>('.is-loading > img')) {
    if (image.complete && image.naturalWidth) run(image, 'load');
  }
}

function run(image: EventTarget | null, moment: keyof Hooks): void {
  if (!(image instanceof HTMLImageElement)) return;
  const kind = image.dataset.picture ?? (image.classList.contains('avatar-img') ? 'avatar' : '');
  hooks.get(kind)?.[moment]?.(image);
}

/** The shapes, width to height, that a frame takes over from its only picture; of others the rest is cut. */
const SHAPES = [
  { frame: '.post-media.one', least: 3 / 4, most: 4 / 3 },
  { frame: '.msg-img-box', least: 3 / 5, most: 12 / 5 },
] as const;

function imgOk(image: HTMLImageElement): void {
  const ratio = image.naturalWidth / image.naturalHeight;
  for (const { frame, least, most } of SHAPES) {
    const shape = Math.min(most, Math.max(least, ratio));
    image.closest<HTMLElement>(frame)?.style.setProperty('--ar', `${shape}`);
  }
  image.parentElement?.classList.remove('is-failed', 'is-loading');
  image.parentElement?.classList.add('is-loaded');
}

function imgPosterError(image: HTMLImageElement): void {
  const { fb, fallback } = image.dataset;
  if (fb || !fallback) {
    imgRetry(image);
    return;
  }
  image.dataset.fb = '1';
  image.src = fallback;
}

/** Two more tries, each a little later, then the box shows the failure. */
function imgRetry(image: HTMLImageElement): void {
  const box = image.parentElement;
  if (!box) return;
  image.dataset.orig ||= image.getAttribute('src') ?? '';
  if (mediaFallback(image)) {
    box.classList.add('is-loading');
    return;
  }
  const tries = Number(image.dataset.retry ?? 0);
  if (tries >= 2) {
    box.classList.remove('is-loading');
    box.classList.add('is-failed');
    return;
  }
  image.dataset.retry = String(tries + 1);
  showLoading(box);
  const failed = image.getAttribute('src');
  const address = freshAddress(image);
  setTimeout(
    () => {
      if (image.isConnected && image.getAttribute('src') === failed) image.src = address;
    },
    450 * (tries + 1),
  );
}

/** The member asks for a picture that failed. Whether it is loading now. */
export function imgRetryNow(image: HTMLImageElement | null | undefined): boolean {
  if (!image?.parentElement) return false;
  image.dataset.retry = '0';
  showLoading(image.parentElement);
  image.src = freshAddress(image);
  return true;
}

function avatarLoaded(image: HTMLImageElement): void {
  image.dataset.err = '0';
  image.dataset.retry = '0';
  imgOk(image);
}

/** One more try. The first letter of the name stands in the box all the while. */
function avatarError(image: HTMLImageElement): boolean {
  if (!image.classList.contains('avatar-img') || image.dataset.err === '1') return false;
  image.dataset.err = '1';
  if (image.src.startsWith('data:')) {
    image.style.display = 'none';
    image.parentElement?.classList.add('is-failed');
    return false;
  }
  imgRetry(image);
  return true;
}

function bgImgLoaded(image: HTMLImageElement): void {
  image.dataset.bgRetry = '0';
  image.style.display = '';
  image.parentElement?.classList.remove('bg-failed');
  for (const note of image.parentElement?.querySelectorAll(':scope > .bg-photo-empty') ?? []) {
    note.remove();
  }
}

/** Two more tries at once, then a note in place of the picture. */
function bgImgError(image: HTMLImageElement): void {
  if (mediaFallback(image)) return;
  const tries = Number(image.dataset.bgRetry ?? 0);
  if (tries < 2) {
    image.dataset.bgRetry = String(tries + 1);
    image.dataset.orig ||= image.getAttribute('src') ?? '';
    image.src = freshAddress(image);
    return;
  }
  image.style.display = 'none';
  const box = image.parentElement;
  box?.classList.add('bg-failed');
  if (box && !box.querySelector(':scope > .bg-photo-empty')) {
    box.prepend(elementOf(html`<div class="bg-photo-empty">背景图加载失败，请重新上传</div>`));
  }
}

/** Turns once from a copy on the image host to the server's own file. */
function mediaFallback(image: HTMLImageElement): boolean {
  const file = cdnFile(image.getAttribute('src') ?? '');
  if (!file || image.dataset.cdnfb === '1') return false;
  image.dataset.cdnfb = '1';
  image.src = `${mediaServer()}/media/${file}?v=${MEDIA_V}`;
  return true;
}

function showLoading(box: Element): void {
  box.classList.remove('is-failed');
  box.classList.add('is-loading');
}

/** An address that no stored failure answers. */
function freshAddress(image: HTMLImageElement): string {
  const address = image.dataset.orig || image.getAttribute('src') || '';
  return withParameter(address.replace(/#.*$/s, ''), 'r', Date.now());
}
