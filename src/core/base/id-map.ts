/**
 * A map whose keys come from outside. It has no prototype, so an id such as "constructor" finds
 * nothing that it was not given, and "__proto__" is a key like any other.
 */
export function idMap<T>(entries: Readonly<Record<string, T>> = {}): Record<string, T> {
  return Object.assign(Object.create(null), entries);
}
