import { esc, list, type Markup, trusted } from '../core/html';
import { belongings } from './leave-account';
import { pageKey } from './page-key';
import { repaintRows } from './render';
import { firstEndingBelow, scrollArea } from './scroll';

/**
 * Far from what the reader sees, a long list holds empty boxes of the same height instead of its items: ten
 * thousand cost a phone hardly more than a hundred. Those at both ends are always there for whoever jumps to
 * them. Shorter lists stand whole.
 */
const SHORT = 120;
const ENDS = 20;
const AROUND = 40;
/** The reader moves on by so many items before others are filled. */
const STEP = 10;

/** An element of the list: one item, or the box for a run of items that nobody sees. */
interface Part {
  from: number;
  count: number;
  isFilled: boolean;
}

interface Standing {
  keys: readonly string[];
  /** Where the reader was when the items were filled; known in short lists too, since they grow. */
  reader: { key: string; at: number };
  /** Of the items that have been on the screen. */
  heights: Map<string, number>;
  parts: readonly Part[];
  draw(): Markup;
}

/** By page and name of the list. */
const standing = new Map<string, Standing>();
belongings.push(() => standing.clear());

/**
 * Like `list`, for rows without number. `usual` is the height of an item that has not been on the screen yet.
 * With a `kind`, which is its class, each item far away has a box of its own, where somebody looks for it.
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
  const heightOf = ({ from, count }: Part): number => {
    let sum = 0;
    for (let i = from; i < from + count; i++) sum += heights.get(keys[i] ?? '') ?? usual;
    return sum;
  };
  const one: Standing = {
    ...{ keys, reader, heights, parts: [] },
    draw() {
      one.parts = partsOf(keys.length, placeOf(keys, reader), kind !== '');
      const keyOf = ({ from, isFilled }: Part) => `${isFilled || kind ? '' : 'far '}${keys[from]}`;
      return list(name, one.parts, keyOf, (part) => {
        const row = rows[part.from] as T;
        return part.isFilled ? view(row) : emptyBox(kind, key(row), heightOf(part));
      });
    },
  };
  standing.set(place, one);
  return one.draw();
}

function partsOf(length: number, reader: number, isEachAlone: boolean): Part[] {
  const parts: Part[] = [];
  for (let i = 0; i < length; i++) {
    const isFilled =
      length <= SHORT || i < ENDS || i >= length - ENDS || Math.abs(i - reader) <= AROUND;
    const last = parts.at(-1);
    if (last && !last.isFilled && !isFilled && !isEachAlone) last.count++;
    else parts.push({ from: i, count: 1, isFilled });
  }
  return parts;
}

function emptyBox(kind: string, key: string, height: number): Markup {
  const name = kind && ` data-id="${esc(key)}"`;
  return trusted(`<div class="${kind} far"${name} style="height: ${height}px"></div>`);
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

/** For whoever is led to an item that may stand far away. */
export function fillAt(name: string, key: string): void {
  const found = standing.get(`${pageKey()} ${name}`);
  const at = found?.keys.indexOf(key) ?? -1;
  if (!found || at < 0) return;
  Object.assign(found.reader, { key, at });
  if (found.keys.length > SHORT) repaintRows(found.draw());
}

function fillAround(middle: number, items: HTMLCollection, list: Standing): void {
  const { keys, parts, reader, heights, draw } = list;
  const at = rowAt(middle, items, parts);
  const key = keys[at];
  if (key === undefined || Math.abs(at - placeOf(keys, reader)) < STEP) return;

  for (const [i, { from, isFilled }] of parts.entries()) {
    const item = isFilled && items[i];
    if (item) heights.set(keys[from] ?? '', item.getBoundingClientRect().height);
  }
  Object.assign(reader, { key, at });
  if (keys.length > SHORT) repaintRows(draw());
}

/** The row at a height of the screen, which may lie somewhere in an empty box. */
function rowAt(middle: number, items: HTMLCollection, parts: readonly Part[]): number {
  const item = firstEndingBelow(items, middle);
  const part = parts[item ? [...items].indexOf(item) : parts.length - 1];
  if (!part) return -1;
  const { top = 0, height = 0 } = item?.getBoundingClientRect() ?? {};
  const passed = height ? Math.max(0, middle - top) / height : 0;
  return part.from + Math.min(part.count - 1, Math.floor(passed * part.count));
}
