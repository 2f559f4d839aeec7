/*
 * Brings an overfull hut back within its limits. Surplus from the fridge goes to the storeroom
 * while there is room, the rest is dropped, and a notice tells how much. A hut within its limits
 * passes unchanged, since takeAny takes nothing for zero or less.
 */
import type { HutState } from '../state/record';
import { addMailNotice, OVERFLOW } from '../writing/notices';
import { addTo, BAG_MAX, countList, FRIDGE_MAX, takeAny } from './inventory';

/** A stored hut may hold more than fits, from older versions or from two phones. */
export function normalizeStorage(hut: HutState): void {
  let recycled = 0;
  for (const { id, n } of takeAny(hut.fridge, countList(hut.fridge) - FRIDGE_MAX)) {
    const room = Math.max(0, BAG_MAX - countList(hut.bag));
    if (room > 0) addTo(hut.bag, id, Math.min(n, room));
    recycled += Math.max(0, n - room);
  }
  // The storeroom may have been too full by itself: of 12 pieces, two go.
  recycled += countList(takeAny(hut.bag, countList(hut.bag) - BAG_MAX));
  if (recycled > 0) {
    addMailNotice(
      hut,
      OVERFLOW,
      `仓库最多放 ${BAG_MAX} 件，冰箱最多放 ${FRIDGE_MAX} 件。这次有 ${recycled} 件超出上限，已经回收；下次少买一点，或者先给芷歌吃掉一些。`,
    );
    hut.lastEvent = `有 ${recycled} 件食物超出仓库上限，被回收了`;
  }
}
