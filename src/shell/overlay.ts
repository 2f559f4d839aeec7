import { G } from '../core/app';
import { byId } from '../core/dom';
import { enterLayer } from './focus-layer';
import { moveToast } from './toast';
import { stopWaiting } from './wait';

/**
 * At most one sheet or dialog is on the screen, over the page and under a mask. Whatever closes it
 * from outside (the mask, the back key, the next overlay) runs none of its handlers.
 */
interface Overlay {
  mask: HTMLElement;
  element: HTMLElement;
  leave(): void;
}

let overlay: Overlay | null = null;

/** The style sheet's fade, after which an overlay is in its place, or nothing of it is left. */
const FADE = 220;

export function overlayOpen(): boolean {
  return overlay !== null;
}

/** For a notice that comes by itself: whatever the member is being asked or told already stays. */
export function whenFree(show: () => void, after: number): void {
  setTimeout(() => (overlay ? whenFree(show, after) : show()), after);
}

export function isCurrentOverlay(element: HTMLElement): boolean {
  return overlay?.element === element;
}

export function mountOverlay(
  element: HTMLElement,
  kind: 'sheet' | 'dialog',
  keepAudio = false,
): HTMLElement {
  closeOverlay();
  // A room that came now would sweep it away, or open for somebody who has been signed out.
  stopWaiting();
  if (!keepAudio) G.stopAudioBus?.();

  const mask = document.createElement('div');
  mask.className = 'mask';
  closeOnTap(mask);
  element.classList.add(kind);
  byId('frame')?.append(mask, element);
  document.body.classList.add('overlay-open');
  requestAnimationFrame(() => {
    if (!isCurrentOverlay(element)) return;
    mask.classList.add('show');
    element.classList.add('show');
    setTimeout(moveToast, FADE);
  });
  overlay = { mask, element, leave: enterLayer(element) };
  return element;
}

export function closeOverlay(): void {
  if (!overlay) return;
  const { mask, element, leave } = overlay;
  overlay = null;
  leave();
  document.body.classList.remove('overlay-open');
  for (const part of [mask, element]) {
    // The next tap belongs to what lies beneath, and nobody is read what is gone.
    part.style.pointerEvents = 'none';
    part.ariaHidden = 'true';
    part.classList.remove('show');
  }
  setTimeout(() => {
    mask.remove();
    element.remove();
  }, FADE);
}

/** A menu speaks of the page beneath it and goes with it. A dialog may bring news of its own. */
export function closeSheet(): void {
  if (overlay?.element.classList.contains('sheet')) closeOverlay();
}

/**
 * A tab acts on pointer-down and may open a dialog under the finger. The click that ends the same
 * touch then meets the new mask; it must not close what has just opened.
 */
function closeOnTap(mask: HTMLElement): void {
  let pressed = false;
  mask.addEventListener('pointerdown', () => {
    pressed = true;
  });
  mask.addEventListener('click', (event) => {
    if (pressed || event.detail === 0) closeOverlay();
  });
}
