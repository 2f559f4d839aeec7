import { G } from '../base/app';
import { elementOf, setMarkup } from './dom';
import { Markup, type MarkupItem } from './html';
import { patchChildren, patchList } from './patch';

export interface Painted {
  /** The markup without the items of its lists. */
  frame: string;
  lists: Map<string, readonly MarkupItem[]>;
}

const painted = new WeakMap<Element, Painted>();

/** Writes the whole markup, whatever stood there. */
export function paintAnew(box: Element, page: Markup): void {
  setMarkup(box, page);
  painted.set(box, split(page));
}

/**
 * Brings the box to the given markup by writing only what differs from what was painted last.
 * Returns whether anything was written.
 */
export function paint(box: Element, page: Markup): boolean {
  const before = painted.get(box);
  if (!before) {
    paintAnew(box, page);
    return true;
  }
  return repaint(box, before, split(page));
}

/** What the box shows at this moment. */
export function paintedOn(box: Element): Painted | undefined {
  const standing = painted.get(box);
  return standing && { ...standing, lists: new Map(standing.lists) };
}

/** Shows again what the box showed then. */
export function putBack(box: Element, then: Painted): boolean {
  const before = painted.get(box);
  return before !== undefined && repaint(box, before, then);
}

function repaint(box: Element, before: Painted, after: Painted): boolean {
  let wrote = before.frame !== after.frame;
  if (wrote) patchChildren(box, holder(before.frame), holder(after.frame));
  for (const [name, items] of after.lists) {
    wrote = repaintItems(box, name, before.lists.get(name) ?? [], items) || wrote;
  }
  painted.set(box, after);
  return wrote;
}

/** Brings one list of a painted box up to date and leaves everything around it alone. */
export function paintList(box: Element, rows: Markup): boolean {
  const standing = painted.get(box);
  let wrote = false;
  for (const { name, items } of rows.lists ?? []) {
    const before = standing?.lists.get(name);
    if (!before) continue;
    wrote = repaintItems(box, name, before, items) || wrote;
    standing?.lists.set(name, items);
  }
  return wrote;
}

/**
 * Brings single items up to date, wherever a list of the box holds them, and looks at no other. Returns
 * whether any list does.
 */
export function paintItems(box: Element, rows: Markup): boolean {
  const lists = painted.get(box)?.lists;
  let held = false;
  for (const { name, items } of rows.lists ?? []) {
    const before = lists?.get(name);
    if (!lists || !before) continue;
    const fresh = new Map(items.map((item) => [item.key, item]));
    held ||= before.some((item) => fresh.has(item.key));
    const after = before.map((item) => fresh.get(item.key) ?? item);
    repaintItems(box, name, before, after);
    lists.set(name, after);
  }
  return held;
}

function repaintItems(
  box: Element,
  name: string,
  before: readonly MarkupItem[],
  after: readonly MarkupItem[],
): boolean {
  const place = box.querySelector(`[data-list="${CSS.escape(name)}"]`);
  if (!place) return false;
  const same =
    before.length === after.length &&
    place.childElementCount === after.length &&
    before.every((item, i) => item.key === after[i]?.key && item.text === after[i]?.text);
  if (same) return false;
  G.readOnlyNews?.(place, before, after);
  patchList(place, before, after);
  return true;
}

function split(page: Markup): Painted {
  const lists = new Map<string, readonly MarkupItem[]>();
  let frame = '';
  let from = 0;
  for (const { name, start, end, items } of page.lists ?? []) {
    frame += page.text.slice(from, start);
    from = end;
    lists.set(name, items);
  }
  return { frame: frame + page.text.slice(from), lists };
}

function holder(frame: string): HTMLElement {
  return elementOf(new Markup(`<div>${frame}</div>`));
}
