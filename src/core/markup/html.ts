/**
 * The only way to make markup. `html` escapes every value that is not markup itself, so whatever
 * members write stays text:
 *
 *   html`<p class="post-text" ${act('open-post', post.id)}>${post.text}</p>`
 */
export class Markup {
  readonly text: string;
  /** Lists inside the text whose items can be replaced one by one (see `list`). */
  readonly lists: readonly MarkupList[] | undefined;

  constructor(text: string, lists?: readonly MarkupList[]) {
    this.text = text;
    this.lists = lists;
  }

  toString(): string {
    return this.text;
  }
}

/** The items of one list and where they stand in the text around them. */
export interface MarkupList {
  readonly name: string;
  readonly start: number;
  readonly end: number;
  readonly items: readonly MarkupItem[];
}

export interface MarkupItem {
  readonly key: string;
  readonly text: string;
}

/** What may stand in a hole of `html`: nothing (null, false, …), text, markup, or a row of these. */
export type Child = Markup | string | number | boolean | null | undefined | readonly Child[];

const SPECIAL = /[&<>"']/;
const ENTITIES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

/** Text made safe for markup and for attributes in quotes. */
export function esc(value: unknown): string {
  const text = value === null || value === undefined ? '' : String(value);
  return SPECIAL.test(text) ? text.replace(/[&<>"']/g, (sign) => ENTITIES[sign] ?? sign) : text;
}

export function html(parts: TemplateStringsArray, ...values: readonly Child[]): Markup {
  const bare = bareHoles(parts);
  const lists: MarkupList[] = [];
  let text = parts[0] ?? '';
  for (let i = 0; i < values.length; i++) {
    const value = values[i];
    if (bare?.[i] && !isSafeInTag(value)) {
      throw new Error(`html: quote this value, or make it with attr(): ${parts[i]}…`);
    }
    text = append(text, value, lists) + (parts[i + 1] ?? '');
  }
  return new Markup(text, lists.length ? lists : undefined);
}

export const NOTHING: Markup = new Markup('');

/** Markup that the house itself wrote in full, such as an icon's drawing. Never for outside text. */
export function trusted(text: string): Markup {
  return new Markup(text);
}

export function join(children: readonly Child[], separator: Child = ''): Markup {
  return html`${children.map((child, i) => (i ? [separator, child] : child))}`;
}

/** One attribute. Without a value (null, undefined, false) it is left out. */
export function attr(name: string, value: string | number | boolean | null | undefined): Markup {
  if (value === null || value === undefined || value === false) return NOTHING;
  return trusted(value === true ? ` ${name}` : ` ${name}="${esc(value)}"`);
}

/**
 * The items of a list that changes often. A repaint then replaces only the items whose markup
 * changed. Each item is exactly one element; the element around them holds nothing else and carries
 * `data-list` with the same name:
 *
 *   html`<div class="feed" data-list="feed">${list('feed', posts, (p) => p.id, postHTML)}</div>`
 */
export function list<T>(
  name: string,
  rows: readonly T[],
  key: (row: T, index: number) => string,
  view: (row: T, index: number) => Markup,
): Markup {
  const items: MarkupItem[] = [];
  /** How many rows go by each name: all of them have to stand there, were it thousands. */
  const taken = new Map<string, number>();
  for (const [i, row] of rows.entries()) {
    let name = key(row, i);
    for (let n = taken.get(name); n !== undefined; n = taken.get(name)) {
      taken.set(name, n + 1);
      name += `+${n}`;
    }
    taken.set(name, 1);
    items.push({ key: name, text: view(row, i).text });
  }
  const text = items.map((item) => item.text).join('');
  return new Markup(text, [{ name, start: 0, end: text.length, items }]);
}

function append(text: string, child: Child, lists: MarkupList[]): string {
  if (child === null || child === undefined || typeof child === 'boolean') return text;
  if (child instanceof Markup) {
    for (const inner of child.lists ?? []) {
      lists.push({ ...inner, start: inner.start + text.length, end: inner.end + text.length });
    }
    return text + child.text;
  }
  if (typeof child === 'object') {
    let all = text;
    for (const one of child) all = append(all, one, lists);
    return all;
  }
  return text + esc(child);
}

/**
 * Escaping protects text between tags and values in quotes. A hole anywhere else inside a tag would
 * let a space start a new attribute, so only markup may fill it. The places are found once for each
 * template, not on every call.
 */
const holes = new WeakMap<TemplateStringsArray, readonly boolean[] | null>();

function bareHoles(parts: TemplateStringsArray): readonly boolean[] | null {
  const known = holes.get(parts);
  if (known !== undefined) return known;
  let inTag = false;
  let quote = '';
  const found: boolean[] = [];
  for (const part of parts.slice(0, -1)) {
    for (const sign of part.match(/["'<>]/g) ?? []) {
      if (quote) quote = sign === quote ? '' : quote;
      else if (inTag && (sign === '"' || sign === "'")) quote = sign;
      else if (sign === '<') inTag = true;
      else if (sign === '>') inTag = false;
    }
    found.push(inTag && !quote);
  }
  const result = found.includes(true) ? found : null;
  holes.set(parts, result);
  return result;
}

function isSafeInTag(child: Child): boolean {
  if (typeof child === 'string' || typeof child === 'number') return child === '';
  return Array.isArray(child) ? child.every(isSafeInTag) : true;
}
