import { Store } from '../../core/document/store';
import type { Me } from '../../core/records';
import { toast } from '../../shell/frame/toast';

export const BACKGROUND_LEVEL = 4;
export const COLOUR_LEVEL = 5;

/** The level as the account's other gates count it. */
export function gateLevel({ lv }: Me): number {
  return lv || 1;
}

/** Whether the account's level reaches so far. If not, it is said what is needed. */
export function mayFrom(level: number, otherwise: string): boolean {
  const isHigh = gateLevel(Store.get().me) >= level;
  if (!isHigh) toast(otherwise);
  return isHigh;
}
