import { G } from '../../core/base/app';
import { byId } from '../../core/markup/dom';
import { hasWords } from '../words/typed-text';
import { layers, type OpenLayer } from './layers';
import { putOnTop, takeAway } from './on-top';
import { stopWaiting } from './wait';

/**
 * Sheets and dialogs lie over the page and under a mask, one at a time. Whatever closes one from outside
 * (the mask, the back key, the next overlay) runs none of its handlers.
 */
interface Overlay extends OpenLayer {
  mask: HTMLElement;
}

export interface Manners extends Pick<OpenLayer, 'leavesKeyboard' | 'atStake' | 'keep'> {
  keepAudio?: boolean;
}

/** The style sheet's fade, after which an overlay is in its place, or nothing of it is left. */
const FADE = 220;

/** Several are open only while the lower ones hold words that somebody was writing. */
function overlays(): Overlay[] {
  return layers.filter((layer): layer is Overlay => layer.mask !== undefined);
}

export function overlayOpen(): boolean {
  return overlays().length > 0;
}

/** Whether it is open, even if its words wait beneath another. */
export function isOpenOverlay(element: HTMLElement): boolean {
  return overlays().some((overlay) => overlay.element === element);
}

export function isCurrentOverlay(element: HTMLElement): boolean {
  return overlays().at(-1)?.element === element;
}

export function mountOverlay(
  element: HTMLElement,
  kind: 'sheet' | 'dialog',
  { keepAudio, ...manners }: Manners = {},
): HTMLElement {
  takePlace();
  if (!keepAudio) G.stopAudioBus?.();

  const mask = document.createElement('div');
  mask.className = 'mask';
  element.classList.add(kind);
  byId('frame')?.append(mask, element);
  document.body.classList.add('overlay-open');
  const close = (): void => closeOverlay(element);
  /** Whoever only turns away finds their words again. At the end of a session they are no longer theirs. */
  const putAway = (): void => {
    manners.keep?.();
    close();
  };
  closeOnTap(mask, putAway);
  const overlay = { mask, element, back: putAway, giveWay: putAway, close, ...manners };
  putOnTop(kind === 'sheet' ? { ...overlay, isOfPage: true } : overlay);
  requestAnimationFrame(() => {
    if (!isCurrentOverlay(element)) return;
    mask.classList.add('show');
    element.classList.add('show');
  });
  return element;
}

/**
 * What opens now takes the place of a menu, a question or a wait: a room that came later would sweep it away,
 * or open for somebody who has been signed out. Words that somebody is writing stay beneath it, and are
 * there again when it has closed.
 */
export function takePlace(): void {
  stopWaiting();
  const before = overlays().at(-1);
  if (before && !hasWords(before.element)) before.close();
}

/** Closes the uppermost, or the one with this element. */
export function closeOverlay(element?: HTMLElement): void {
  const open = overlays();
  const overlay = element ? open.find((one) => one.element === element) : open.at(-1);
  if (!overlay) return;
  takeAway(overlay);
  document.body.classList.toggle('overlay-open', overlayOpen());
  for (const part of [overlay.mask, overlay.element]) {
    // The next tap belongs to what lies beneath, and nobody is read what is gone.
    part.style.pointerEvents = 'none';
    part.ariaHidden = 'true';
    part.classList.remove('show');
    setTimeout(() => part.remove(), FADE);
  }
}

/**
 * A tab acts on pointer-down and may open a dialog under the finger. The click that ends the same
 * touch then meets the new mask; it must not close what has just opened.
 */
function closeOnTap(mask: HTMLElement, close: () => void): void {
  let pressed = false;
  mask.addEventListener('pointerdown', () => {
    pressed = true;
  });
  mask.addEventListener('click', (event) => {
    if (pressed || event.detail === 0) close();
  });
}
