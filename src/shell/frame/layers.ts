import type { Bars } from '../state/pages';

/**
 * Whatever lies over the page right now: a screen of its own, a dialog, a menu, a picture. What was opened
 * last lies on top, and only that can be touched, reached with Tab and read out.
 */
export interface OpenLayer {
  /** Stands in the frame. */
  element: HTMLElement;
  /** Dims what lies beneath. */
  mask?: HTMLElement;
  /** Answers the back key and Escape. */
  back(): void;
  close(): void;
  /** How it closes for a page that the member has asked for elsewhere, when that is another way. */
  giveWay?(): void;
  /** Puts away what is being written in it, for the moment at which the app may end. */
  keep?(): void;
  /** Brings it in line with its records. */
  paint?(): void;
  bars?(): Bars;
  /** Nothing of what lies beneath can be seen. */
  isScreen?: true;
  /** Speaks of the page beneath, and goes with it. */
  isOfPage?: true;
  /** Whoever types beneath it goes on typing. */
  leavesKeyboard?: true;
  /**
   * What the member would lose if it closed now, as a sentence for the question that asks them first. While
   * there is something, nothing comes over it by itself.
   */
  atStake?(): string;
}

/** From the lowest to the one on top. */
export const layers: OpenLayer[] = [];

export function topLayer(): OpenLayer | undefined {
  return layers.at(-1);
}

/** Whether a screen covers the page. */
export function isPageCovered(): boolean {
  return layers.some((layer) => layer.isScreen);
}

export function paintLayers(): void {
  for (const layer of layers) layer.paint?.();
}

/** The session ends: what they show belongs to nobody any more. */
export function closeLayers(): void {
  for (const layer of [...layers].reverse()) layer.close();
}

/** For a page that comes by itself: whoever plays or writes finds it when they have finished. */
export function closeIdleLayers(): void {
  for (const layer of [...layers].reverse()) if (!layer.atStake?.()) layer.close();
}

/** The page beneath is another one now. */
export function leavePage(): void {
  for (const layer of layers.filter((one) => one.isOfPage)) layer.close();
}

/** A repaint of the page may have taken away what one of them showed. */
export function closeLost(): void {
  for (const layer of layers.filter(({ element }) => !element.isConnected)) layer.close();
}
