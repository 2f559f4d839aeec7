/** Pieces of one food. A list holds one bin a food, in the order in which the foods came. */
export interface Bin {
  id: string;
  n: number;
}

/** Limits count pieces, whatever they are. */
export const CART_MAX = 10;
export const BAG_MAX = 10;
export const FRIDGE_MAX = 6;

export function countList(list: readonly Bin[]): number {
  return list.reduce((sum, bin) => sum + bin.n, 0);
}

export function addTo(list: Bin[], id: string, n = 1): void {
  const bin = list.find((one) => one.id === id);
  if (bin) bin.n += n;
  else list.push({ id, n });
}

/** Takes up to so many pieces and answers how many there were. An emptied bin goes. */
export function takeFrom(list: Bin[], id: string, n = 1): number {
  const at = list.findIndex((one) => one.id === id);
  const bin = list[at];
  if (!bin) return 0;
  const taken = Math.min(bin.n, n);
  bin.n -= taken;
  if (bin.n <= 0) list.splice(at, 1);
  return taken;
}

/** Takes so many pieces from the first bins on, whatever they hold. */
export function takeAny(list: Bin[], n: number): Bin[] {
  const taken: Bin[] = [];
  for (const { id } of [...list]) {
    if (n <= 0) break;
    const pieces = takeFrom(list, id, n);
    n -= pieces;
    if (pieces) taken.push({ id, n: pieces });
  }
  return taken;
}
