import { parseJson } from './read';
import type { StoredKey } from './stored-keys';

/**
 * The phone's small key-value storage. It may be full, switched off or missing. What it does not take
 * lives as long as the page, so nobody else has to care.
 */
const unsaved = new Map<string, string>();

function area(): Storage | null {
  try {
    return globalThis.localStorage ?? null;
  } catch {
    return null;
  }
}

export function readKey(key: StoredKey): string | null {
  const value = unsaved.get(key);
  if (value !== undefined) return value;
  try {
    return area()?.getItem(key) ?? null;
  } catch {
    return null;
  }
}

/** Whether the value outlives the page. */
export function writeKey(key: StoredKey, value: string): boolean {
  try {
    const storage = area();
    storage?.setItem(key, value);
    if (storage) unsaved.delete(key);
    else unsaved.set(key, value);
    return storage !== null;
  } catch {
    unsaved.set(key, value);
    return false;
  }
}

export function removeKey(key: StoredKey): void {
  unsaved.delete(key);
  try {
    area()?.removeItem(key);
  } catch {
    // A storage that cannot be reached holds nothing to remove.
  }
}

export function moveKey(from: StoredKey, to: StoredKey): void {
  const value = readKey(from);
  if (value === null) return;
  // First, for there may be no room for both.
  removeKey(from);
  writeKey(to, value);
}

/** What was stored as JSON, which is outside data like any other; undefined for nothing and for nonsense. */
export function readStored(key: StoredKey): unknown {
  return parseJson(readKey(key) ?? '');
}

/** Whether the value outlives the page. */
export function writeStored(key: StoredKey, value: unknown): boolean {
  return writeKey(key, JSON.stringify(value));
}

/** Removes all keys that begin so. */
export function removeKeys(start: string): void {
  const keys = [...unsaved.keys(), ...Object.keys(area() ?? {})];
  for (const key of keys) if (key.startsWith(start)) removeKey(key as StoredKey);
}
