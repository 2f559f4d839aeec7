import { cut } from '../base/cut';
import { idMap } from '../base/id-map';
import { asSent, type Fields, flag, isRecord, listOf, number, record, text } from '../base/read';
import { ts } from '../base/time';

/**
 * How each field of a record is read. A reader answers undefined when the value cannot stand for the
 * field; the field then counts as not sent. A new field of a record does not compile without one.
 */
export type FieldReaders<T> = {
  readonly [K in keyof T]-?: (value: unknown) => T[K] | undefined;
};

/**
 * Writes the fields that the source really carries onto the target: onto a record with defaults for
 * a complete one, onto an empty one to see what was sent.
 */
export function fill<T extends object>(
  target: T,
  source: Fields,
  readers: Partial<FieldReaders<T>>,
): T {
  for (const name in readers) {
    const sent = Object.hasOwn(source, name) ? source[name] : undefined;
    const value = sent === undefined ? undefined : readers[name]?.(sent);
    if (value !== undefined) target[name] = value;
  }
  return target;
}

/**
 * The same for a record that this phone has stored. It keeps the fields that no reader knows: another
 * version of the app, or a feature with notes of its own, may have put them there.
 */
export function fillStored<T extends object>(
  target: T,
  source: Fields,
  readers: Partial<FieldReaders<T>>,
): T {
  const fields = target as Record<string, unknown>;
  for (const name of Object.keys(source)) {
    if (name === '__proto__') continue;
    const sent = source[name];
    const value = Object.hasOwn(readers, name) ? readers[name as keyof T]?.(sent) : asSent(sent);
    if (value !== undefined) fields[name] = value;
  }
  return target;
}

export function textField(value: unknown): string | undefined {
  if (value === null) return '';
  return typeof value === 'string' || typeof value === 'number' ? text(value) : undefined;
}

/** Longer names are cut, for they stand in every row of a list. */
const LONGEST_NAME = 100;

export function nameField(value: unknown): string | undefined {
  const name = textField(value);
  return name && cut(straight(name), LONGEST_NAME);
}

export function nameOf(value: unknown): string {
  return nameField(value) ?? '';
}

/** Without the signs that turn the direction of writing: they show the words behind a name backwards. */
export function straight(words: string): string {
  return words.replace(/[\u202A-\u202E\u2066-\u2069]/g, '');
}

export function numberField(value: unknown): number | undefined {
  const read = number(value, Number.NaN);
  return Number.isNaN(read) ? undefined : read;
}

/** How many there are of something: whole and never below 0. */
export function countField(value: unknown): number | undefined {
  const read = numberField(value);
  return read === undefined ? undefined : Math.max(0, Math.round(read));
}

export function flagField(value: unknown): boolean | undefined {
  const isOne = value === null || ['boolean', 'number', 'string'].includes(typeof value);
  return isOne ? flag(value) : undefined;
}

/** In the year 5138. Far beyond it there are no dates. */
const LATEST = 1e14;

export function timeField(value: unknown): number | undefined {
  const sent = numberField(value);
  if (sent === undefined) return undefined;
  const read = ts(sent);
  // What is no time in any unit stays as it is, or it would change with every reading.
  return ts(read) === read ? read : Math.min(sent, LATEST);
}

/** For messages and comments, which are named by it: it stays as it came, in whatever unit. */
export function namingTimeField(value: unknown): number | undefined {
  const sent = numberField(value);
  return sent !== undefined && ts(sent) > LATEST ? LATEST : sent;
}

export function time(value: unknown): number {
  return timeField(value) ?? 0;
}

/** A list whose entries the reader makes; those it refuses are left out. */
export function listField<T>(entry: (value: unknown) => T | null) {
  return (value: unknown): T[] | undefined =>
    Array.isArray(value) ? listOf(value, entry) : undefined;
}

export const textsField: (value: unknown) => string[] | undefined = listField(
  (entry) => text(entry) || null,
);

/** Uids, also from a list of records that carry them. */
export const uidsField: (value: unknown) => string[] | undefined = listField(
  (entry) => text(entry) || text(record(entry).uid) || null,
);

/** A map from ids; its entries as in a list. */
export function mapField<T>(entry: (value: unknown, id: string) => T | null) {
  return (value: unknown): Record<string, T> | undefined => {
    if (!isRecord(value)) return undefined;
    const map = idMap<T>();
    for (const id of Object.keys(value)) {
      const read = entry(value[id], id);
      if (read !== null) map[id] = read;
    }
    return map;
  };
}
