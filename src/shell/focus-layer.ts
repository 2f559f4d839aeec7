export const TYPED_IN = 'input, textarea, [contenteditable]:not([contenteditable="false"])';

/**
 * Takes whoever has the screen read out into a layer that comes up over the page. The returned function
 * leads them back to where they were. Whoever types goes on typing.
 */
export function enterLayer(layer: HTMLElement): () => void {
  const before = document.activeElement;
  if (before?.matches(TYPED_IN)) return () => {};
  layer.tabIndex = -1;
  layer.focus({ preventScroll: true });
  return () => {
    const now = document.activeElement;
    // A layer that is gone already has left them nowhere.
    const isHere = now === document.body || layer.contains(now);
    if (isHere && before instanceof HTMLElement) before.focus({ preventScroll: true });
  };
}

/** The same for cards that a layer paints over its own page. To be called after each painting. */
export function cardsWithin(layer: HTMLElement): () => void {
  let card: HTMLElement | null = null;
  let leave = (): void => {};
  return () => {
    const shown = [...layer.querySelectorAll<HTMLElement>('[aria-modal="true"]')].at(-1) ?? null;
    if (shown === card) return;
    card = shown;
    leave();
    leave = shown ? enterLayer(shown) : () => {};
  };
}
