/**
 * Makes a record say exactly what a newer copy of it says. The record stays the same one, so whoever
 * holds it sees the news.
 */
export function bringUpToDate<T extends object>(held: T, copy: T): T {
  if (held === copy) return held;
  for (const name of Object.keys(held)) {
    if (!Object.hasOwn(copy, name)) Reflect.deleteProperty(held, name);
  }
  return Object.assign(held, copy);
}
