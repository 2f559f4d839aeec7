/** The phone's small key-value storage. It may be full, switched off or missing; nobody else cares. */
function area(): Storage | null {
  try {
    return globalThis.localStorage ?? null;
  } catch {
    return null;
  }
}

export function readKey(key: string): string | null {
  try {
    return area()?.getItem(key) ?? null;
  } catch {
    return null;
  }
}

/** Whether the value is on storage now. */
export function writeKey(key: string, value: string): boolean {
  try {
    const storage = area();
    storage?.setItem(key, value);
    return storage !== null;
  } catch {
    return false;
  }
}

export function removeKey(key: string): void {
  try {
    area()?.removeItem(key);
  } catch {
    // A storage that cannot be reached holds nothing to remove.
  }
}
