import type { Card } from './cards';

interface Attended {
  card: Card;
  /** Where the screen beneath was scrolled to. */
  scrolled: number;
}

const attended = new WeakMap<HTMLElement, Attended>();
/** Between the board and a sheet. */
const GAP = 10;

/** After painting: the board moves up until a sheet at the foot no longer hides what it speaks of. */
export function attendCards(layer: HTMLElement | null, card: Card | null): void {
  const before = layer && attended.get(layer);
  if (!layer || before?.card === card) return;
  const body = layer.querySelector('.bd-body');
  if (before) {
    attended.delete(layer);
    layer.querySelector('.bd-layer')?.classList.remove('asking');
    if (body) body.scrollTop = before.scrolled;
  }
  const shown = layer.querySelector<HTMLElement>('.bd-modal');
  if (!card || !shown) return;
  attended.set(layer, { card, scrolled: body?.scrollTop ?? 0 });
  const board = layer.querySelector('.bd-board');
  if (!body || !board || !shown.closest('.ch-sheet')) return;
  layer.querySelector('.bd-layer')?.classList.add('asking');
  const hidden = board.getBoundingClientRect().bottom + GAP - shown.getBoundingClientRect().top;
  if (hidden > 0) body.scrollTop += hidden;
}

/** Whoever closes a result would like to see how the game stood. */
export function lookAtBoard(layer: HTMLElement | null): void {
  const board = layer?.querySelector('.bd-board, .jg-board');
  board?.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
}

/** A new game begins at the top of its screen, wherever the member asked for it. */
export function lookAtTop(layer: HTMLElement | null): void {
  layer?.querySelector('.bd-body')?.scrollTo(0, 0);
}
