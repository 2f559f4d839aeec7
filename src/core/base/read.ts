import { cut } from './cut';

/**
 * Small readers for data from outside: server replies, pushed events, stored text, the native shell.
 * A value of the wrong kind costs its own field, never the screen.
 */
export type Fields = Readonly<Record<string, unknown>>;

export function isRecord(value: unknown): value is Fields {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** The value as a record; anything else as one without fields. */
export function record(value: unknown): Fields {
  return isRecord(value) ? value : {};
}

/** Longer than anything that members or the team write. A phone would draw a million signs for minutes. */
const LONGEST = 20_000;

/**
 * Text; numbers count as their digits, so that ids sent as numbers keep working. Of a text without end the
 * beginning is enough. Pictures may lie in an address whole.
 */
export function text(value: unknown, fallback = ''): string {
  if (typeof value === 'string') {
    return value.length > LONGEST && !value.startsWith('data:') ? cut(value, LONGEST) : value;
  }
  return typeof value === 'number' && Number.isFinite(value) ? String(value) : fallback;
}

/** A finite number, also when it came as text. */
export function number(value: unknown, fallback = 0): number {
  if (typeof value === 'number') return Number.isFinite(value) ? value : fallback;
  if (typeof value !== 'string' || value.trim() === '') return fallback;
  const parsed = Number(value);
  return Number.isFinite(parsed) ? parsed : fallback;
}

/** A switch as loosely as servers send it: 1, "1" and "true" are on, 0, "" and "false" off. */
export function flag(value: unknown): boolean {
  return value !== 'false' && value !== '0' && Boolean(value);
}

/** Far beyond anything that is meant, and far from what a phone could not write down again. */
const DEEPEST = 50;

/** A value that is taken as it came; none when it is nested without end. */
export function asSent(value: unknown): unknown {
  return isWithin(value, DEEPEST) ? value : undefined;
}

function isWithin(value: unknown, levels: number): boolean {
  if (typeof value !== 'object' || value === null) return true;
  return levels > 0 && Object.values(value).every((inner) => isWithin(inner, levels - 1));
}

/**
 * The entries that the reader accepts; anything but a list is an empty one. With `most`, which is for lists that
 * are painted whole, the first ones.
 */
export function listOf<T>(
  value: unknown,
  reader: (entry: unknown) => T | null,
  most: number = Number.POSITIVE_INFINITY,
): T[] {
  if (!Array.isArray(value)) return [];
  const entries: T[] = [];
  for (const entry of value) {
    if (entries.length >= most) break;
    const read = reader(entry);
    if (read !== null) entries.push(read);
  }
  return entries;
}

/** The texts of a list, empty ones left out. */
export function texts(value: unknown): string[] {
  return listOf(value, (entry) => text(entry) || null);
}

export function parseJson(source: string): unknown {
  // The usual way of having nothing: no reason for an exception, which takes a phone long.
  if (!source) return undefined;
  try {
    return JSON.parse(source);
  } catch {
    return undefined;
  }
}
