import { esc, list, type Markup, trusted } from '../../core/markup/html';
import { belongings } from '../state/belongings';
import { pageKey } from '../state/page-key';
import { ui } from '../state/ui';
import { isPainted, leaving, painted, repaintRows } from './render';
import { firstEndingBelow, scrollArea } from './scroll';

/**
 * Far from what the reader sees, a long list holds empty boxes of the same height instead of its items: ten
 * thousand cost a phone hardly more than a hundred. Those at both ends are always there for whoever jumps to
 * them. Shorter lists stand whole.
 *
 * A page that comes up has enough to do. Its lists first hold what fills the screen where the reader left them,
 * and the other items follow a few at a time.
 */
const SHORT = 120;
const ENDS = 20;
const AROUND = 40;
/** The reader moves on by so many items before others are filled. */
const STEP = 10;
/** No phone shows more of a list (px). */
const SCREEN = 960;
/** Hardly any item of a rich list, such as a post, is lower (px). */
const LOW = 140;

/** An element of the list: one item, or the box for a run of items that nobody sees. */
interface Part {
  from: number;
  count: number;
  isFilled: boolean;
}

interface Standing {
  name: string;
  keys: readonly string[];
  /** Where the reader was when the items were filled; known in short lists too, since they grow. */
  reader: { key: string; at: number };
  /** So many items are filled on each side of the reader; 0 when the page has just come up. */
  reach: number;
  /** Of the items that have stood on the page. */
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
  const page = pageKey();
  const place = `${page} ${name}`;
  const known = standing.get(place);
  const comesUp = !isPainted() || !known?.keys.length;
  const isAtTop = comesUp && !ui.scrollMemo?.[page];
  const reader = (!isAtTop && known?.reader) || { key: '', at: 0 };
  const heights = known?.heights ?? new Map<string, number>();
  const keys = rows.map(key);
  const heightOf = ({ from, count }: Part): number => {
    let sum = 0;
    for (let i = from; i < from + count; i++) sum += heights.get(keys[i] ?? '') ?? usual;
    return sum;
  };
  const one: Standing = {
    ...{ name, keys, reader, heights, parts: [] },
    reach: comesUp ? 0 : known.reach,
    draw() {
      const at = placeOf(keys, reader);
      const end = one.reach ? 0 : endOfScreen(at, one, Math.min(usual, LOW));
      const isFilled = (i: number): boolean =>
        one.reach ? isNear(i, at, one.reach, keys.length) : i >= at && i <= end;
      // Nobody looks for an item before the page stands, and hundreds of boxes would keep it waiting.
      const own = one.reach ? kind : '';
      one.parts = partsOf(keys.length, isFilled, own !== '');
      const keyOf = ({ from, isFilled }: Part) => `${isFilled || own ? '' : 'far '}${keys[from]}`;
      return list(name, one.parts, keyOf, (part) => {
        const row = rows[part.from] as T;
        return part.isFilled ? view(row) : emptyBox(own, key(row), heightOf(part));
      });
    },
  };
  standing.set(place, one);
  // The row where the reader was last seen may have moved, or stand in another list.
  if (one.reach && keys.length > SHORT) followSoon();
  return one.draw();
}

/** The last item that can be seen when the first one hangs out at the top. */
function endOfScreen(first: number, { keys, heights }: Standing, least: number): number {
  let last = first;
  for (let seen = 0; seen < SCREEN && last < keys.length; ) {
    last++;
    seen += heights.get(keys[last] ?? '') ?? least;
  }
  return last;
}

function isNear(i: number, reader: number, reach: number, length: number): boolean {
  if (Math.abs(i - reader) <= reach) return true;
  return reach >= AROUND && (length <= SHORT || i < ENDS || i >= length - ENDS);
}

function partsOf(length: number, isFilledAt: (i: number) => boolean, isEachAlone: boolean): Part[] {
  const parts: Part[] = [];
  for (let i = 0; i < length; i++) {
    const isFilled = isFilledAt(i);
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

let isBringing = false;

painted.push(() => {
  if (isBringing || !unfinished()) return;
  isBringing = true;
  // The page itself needs a frame more until it stands at its old place.
  requestAnimationFrame(bringMoreSoon);
});

function bringMoreSoon(): void {
  isBringing = true;
  requestAnimationFrame(() => setTimeout(bringMore));
}

function bringMore(): void {
  isBringing = false;
  const one = unfinished();
  if (!one) {
    followReader();
    return;
  }
  one.reach += STEP;
  fill(one);
  bringMoreSoon();
}

function unfinished(): Standing | undefined {
  return listsOf(pageKey()).find(({ reach }) => reach < AROUND);
}

/** The lists that stand on the stage. */
function listsOf(page: string): Standing[] {
  const boxes = scrollArea()?.querySelectorAll<HTMLElement>('[data-list]') ?? [];
  return [...boxes].flatMap(({ dataset }) => standing.get(`${page} ${dataset.list}`) ?? []);
}

function itemsOf({ name }: Standing): ArrayLike<Element> {
  return scrollArea()?.querySelector(`[data-list="${CSS.escape(name)}"]`)?.children ?? [];
}

/** An item that comes back is as high as it was, until it is laid out again: what is read stays in its place. */
function fill(one: Standing): void {
  repaintRows(one.draw());
  const items = itemsOf(one);
  for (const [i, { from, isFilled }] of one.parts.entries()) {
    const item = items[i];
    const height = isFilled && one.heights.get(one.keys[from] ?? '');
    if (height && item instanceof HTMLElement && !item.style.length) {
      item.style.setProperty('--height', `${height}px`);
    }
  }
}

function noteHeights(one: Standing): void {
  const items = itemsOf(one);
  for (const [i, { from, isFilled }] of one.parts.entries()) {
    const item = isFilled && items[i];
    if (item) one.heights.set(one.keys[from] ?? '', item.getBoundingClientRect().height);
  }
}

leaving.push((page) => {
  const top = scrollArea()?.getBoundingClientRect().top ?? 0;
  for (const one of listsOf(page)) {
    noteHeights(one);
    const at = rowAt(top + 1, one);
    Object.assign(one.reader, { at, key: one.keys[at] });
  }
});

export function bindLongLists(): void {
  document.addEventListener('scroll', followSoon, { capture: true, passive: true });
}

let isFollowing = false;

function followSoon(): void {
  if (isFollowing) return;
  isFollowing = true;
  requestAnimationFrame(() => {
    isFollowing = false;
    followReader();
  });
}

function followReader(): void {
  const area = scrollArea();
  if (!area) return;
  const { top, height } = area.getBoundingClientRect();
  for (const one of listsOf(pageKey())) {
    const at = rowAt(top + height / 2, one);
    const isFar = Math.abs(at - placeOf(one.keys, one.reader)) >= STEP;
    if (one.keys[at] !== undefined && isFar) fillAround(at, one);
  }
}

/** For whoever is led to an item that may stand far away. */
export function fillAt(name: string, key: string): void {
  const one = standing.get(`${pageKey()} ${name}`);
  const at = one?.keys.indexOf(key) ?? -1;
  if (one && at >= 0) fillAround(at, one);
}

function fillAround(at: number, one: Standing): void {
  noteHeights(one);
  Object.assign(one.reader, { key: one.keys[at], at });
  if (one.keys.length > SHORT || one.reach < AROUND) fill(one);
}

/** The row at a height of the screen, which may lie somewhere in an empty box. */
function rowAt(middle: number, one: Standing): number {
  const items = itemsOf(one);
  const item = firstEndingBelow(items, middle);
  const part = one.parts[item ? Array.from(items).indexOf(item) : one.parts.length - 1];
  if (!part) return -1;
  const { top = 0, height = 0 } = item?.getBoundingClientRect() ?? {};
  const passed = height ? Math.max(0, middle - top) / height : 0;
  return part.from + Math.min(part.count - 1, Math.floor(passed * part.count));
}
