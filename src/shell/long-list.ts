import { esc, list, type Markup, trusted } from '../core/html';
import { pageKey } from './page-key';
import { repaintRows } from './render';
import { firstEndingBelow, scrollArea } from './scroll';

/**
 * Far from what the reader sees, the items of a long list are empty boxes of the same height: ten thousand
 * cost a phone hardly more than a hundred. Those at both ends are always there for whoever jumps to them.
 * Shorter lists stand whole.
 */
const SHORT = 120;
const ENDS = 20;
const AROUND = 40;
/** The reader moves on by so many items before others are filled. */
const STEP = 10;

interface Standing {
  keys: readonly string[];
  /** Where the reader was when the items were filled; known in short lists too, since they grow. */
  reader: { key: string; at: number };
  /** Of the items that have been on the screen. */
  heights: Map<string, number>;
  draw(): Markup;
}

/** By page and name of the list. */
const standing = new Map<string, Standing>();

/**
 * Like `list`, for rows without number. `usual` is the height of an item that has not been on the screen yet;
 * `kind` the class of its empty box, where somebody looks for it.
 */
export function longList<T>(
  name: string,
  rows: readonly T[],
  key: (row: T) => string,
  view: (row: T) => Markup,
  usual: number,
  kind = '',
): Markup {
  const place = `${pageKey()} ${name}`;
  const known = standing.get(place);
  const reader = known?.reader ?? { key: '', at: 0 };
  const heights = known?.heights ?? new Map<string, number>();
  const keys = rows.map(key);
  const draw = (): Markup => {
    const at = placeOf(keys, reader);
    const isFilled = (i: number): boolean =>
      keys.length <= SHORT || i < ENDS || i >= keys.length - ENDS || Math.abs(i - at) <= AROUND;
    return list(name, rows, key, (row, i) =>
      isFilled(i) ? view(row) : emptyBox(key(row), kind, heights.get(key(row)) ?? usual),
    );
  };
  standing.set(place, { keys, reader, heights, draw });
  return draw();
}

function emptyBox(key: string, kind: string, height: number): Markup {
  return trusted(
    `<div class="${kind} far" data-id="${esc(key)}" style="height: ${height}px"></div>`,
  );
}

function placeOf(keys: readonly string[], reader: Standing['reader']): number {
  const at = keys.indexOf(reader.key);
  return at < 0 ? reader.at : at;
}

export function bindLongLists(): void {
  let isWaiting = false;
  const onScroll = (): void => {
    if (isWaiting) return;
    isWaiting = true;
    requestAnimationFrame(() => {
      isWaiting = false;
      followReader();
    });
  };
  document.addEventListener('scroll', onScroll, { capture: true, passive: true });
}

function followReader(): void {
  const area = scrollArea();
  if (!area) return;
  const { top, height } = area.getBoundingClientRect();
  for (const box of area.querySelectorAll<HTMLElement>('[data-list]')) {
    const found = standing.get(`${pageKey()} ${box.dataset.list}`);
    if (found) fillAround(top + height / 2, box.children, found);
  }
}

function fillAround(middle: number, items: HTMLCollection, list: Standing): void {
  const { keys, reader, heights, draw } = list;
  const item = firstEndingBelow(items, middle);
  const at = item ? [...items].indexOf(item) : items.length - 1;
  const key = keys[at];
  if (key === undefined || Math.abs(at - placeOf(keys, reader)) < STEP) return;

  for (const [i, one] of [...items].entries()) {
    const isFilled = !one.classList.contains('far');
    if (isFilled) heights.set(keys[i] ?? '', one.getBoundingClientRect().height);
  }
  Object.assign(reader, { key, at });
  if (keys.length > SHORT) repaintRows(draw());
}
