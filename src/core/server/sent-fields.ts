/** Those of the named fields that the record carries. */
export function sentFields<T extends object, K extends keyof T>(
  record: T,
  names: readonly K[],
): Partial<Pick<T, K>> {
  const sent: Partial<Pick<T, K>> = {};
  for (const name of names) if (record[name] !== undefined) sent[name] = record[name];
  return sent;
}
