import { byId } from '../core/dom';
import type { Bars } from './pages';

/** A full-screen layer that lies over the page right now. */
export interface OpenLayer {
  /** Answers the back key; the layer closes when it has no answer of its own. */
  back(): void;
  close(): void;
  /** Brings it in line with its records. */
  paint?(): void;
  bars?(): Bars;
  /** What else lies over the page lies beneath it. */
  coversDialogs?: true;
}

/** From the lowest to the one on top. */
const stack: OpenLayer[] = [];

export function topLayer(): OpenLayer | undefined {
  return stack.at(-1);
}

export function anyLayerOpen(): boolean {
  return stack.length > 0;
}

export function paintLayers(): void {
  for (const layer of stack) layer.paint?.();
}

export function putOnTop(layer: OpenLayer): void {
  remove(layer);
  stack.push(layer);
  setTimeout(noteCover, COME_IN);
}

export function takeAway(layer: OpenLayer): void {
  remove(layer);
  // What was covered could not follow what changed above it, such as the coins in its head.
  topLayer()?.paint?.();
  noteCover();
}

function remove(layer: OpenLayer): void {
  const at = stack.indexOf(layer);
  if (at >= 0) stack.splice(at, 1);
}

/** By then a layer has covered the page, also one that rises over it. */
const COME_IN = 300;

/** The page rests while a layer covers it. */
function noteCover(): void {
  byId('stage')?.classList.toggle('is-covered', stack.length > 0);
}

/** The session ends: what the layers show belongs to nobody any more. */
export function closeLayers(): void {
  for (const layer of stack.splice(0).reverse()) layer.close();
}
