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
    const isInside = layer.contains(document.activeElement);
    if (isInside && before instanceof HTMLElement) before.focus({ preventScroll: true });
  };
}
