import { closest } from '../core/markup/dom';
import { isMaximised } from './video-max';

/** What audio and video cards share. */

const SLIDERS = '[data-vprogress], [data-arange]';

/**
 * A tap on a player is meant for it, not for the post behind. A message is often nothing but its player:
 * a finger there can hold it for its menu, and drag the keyboard away, as on any other message.
 */
export function keepTapsInside(card: HTMLElement): void {
  for (const tap of ['click', 'pointerdown', 'touchstart']) {
    card.addEventListener(
      tap,
      (event) => {
        if (tap !== 'touchstart' || !isForMessage(card, event.target)) event.stopPropagation();
      },
      { passive: true },
    );
  }
}

/**
 * A finger that scrolls the page may come down on the bar of a film or song. The browser takes it away then,
 * and what plays goes back to where it was.
 */
export function keepPlaceOnScroll(
  bar: HTMLElement,
  placeNow: () => number,
  seek: (seconds: number) => void,
): void {
  let before = 0;
  bar.addEventListener('pointerdown', () => {
    before = placeNow();
  });
  bar.addEventListener('pointercancel', () => seek(before));
}

function isForMessage(card: HTMLElement, touched: EventTarget | null): boolean {
  return card.closest('.msg') !== null && !isMaximised(card) && !closest(touched, SLIDERS);
}

/** Players report several times a second; only what differs is written. */
export function write(label: Element | null | undefined, words: string): void {
  if (label && label.textContent !== words) label.textContent = words;
}
