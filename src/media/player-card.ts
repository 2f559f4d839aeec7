/** What audio and video cards share. */

/** A tap on a player is meant for it, not for the post behind. */
export function keepTapsInside(card: HTMLElement): void {
  for (const tap of ['click', 'pointerdown', 'touchstart']) {
    card.addEventListener(tap, (event) => event.stopPropagation(), { passive: true });
  }
}

/** Players report several times a second; only what differs is written. */
export function write(label: Element | null | undefined, words: string): void {
  if (label && label.textContent !== words) label.textContent = words;
}
