/**
 * Pictures that were made on this phone stand in its records whole, as data addresses of a million signs.
 * Pages show them by short ones, or every change of a page would have to compare all of that.
 */
const short = new Map<string, string>();
/** So many are on their way at once at most; older ones are shown by their long addresses again. */
const MOST = 24;

export function noteLocalPicture(address: string, file: Blob): void {
  // The same photo, chosen once more.
  const known = short.get(address);
  short.delete(address);
  short.set(address, known ?? URL.createObjectURL(file));
  if (short.size <= MOST) return;
  const [oldest] = short;
  if (!oldest) return;
  URL.revokeObjectURL(oldest[1]);
  short.delete(oldest[0]);
}

export function shortAddress(address: string): string {
  return short.get(address) ?? address;
}
