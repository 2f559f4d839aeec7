/*
 * Moves food from the storeroom into the fridge, one piece or as many as fit. Both ways check for
 * room first, then mark the feeding task as done and let her make up for a missed meal. Saving
 * comes after that, so that the pane shows what she has left.
 */
import { toast } from '../../shell/frame/toast';
import { coinDayReset } from '../coins/coin-tasks';
import { refuse, saveAndShow } from '../state/panes';
import { ensure } from '../state/state';
import { foodOf, knownFoods } from './foods';
import { addTo, countList, FRIDGE_MAX, takeAny, takeFrom } from './inventory';
import { retryMissedMeal } from './meals';

const FULL = `冰箱最多放 ${FRIDGE_MAX} 件，剩下的先留在仓库`;

/** One piece from the storeroom into the fridge. */
export function storeItem(id: string): void {
  const hut = ensure();
  const tasks = coinDayReset(hut);
  const isFull = countList(hut.fridge) >= FRIDGE_MAX;
  // A full fridge ends the test before takeFrom runs, so a refused piece stays in the storeroom.
  if (isFull || !takeFrom(hut.bag, id)) {
    refuse(isFull ? FULL : '仓库里没有这个');
    return;
  }
  addTo(hut.fridge, id);
  hut.fridgeManual = true;
  const name = foodOf(id)?.name ?? '吃的';
  // The old value of feedDone picks the words, so it has to be read before the next line sets it.
  hut.lastEvent = tasks.feedDone ? `把${name}放进了冰箱` : `给芷歌准备了${name}，可以领金币奖励了`;
  tasks.feedDone = true;
  retryMissedMeal(hut);
  saveAndShow('fridge');
  toast('放进冰箱了');
}

/** As much of the storeroom as the fridge takes. */
export function storeAll(): void {
  const hut = ensure();
  const tasks = coinDayReset(hut);
  const room = FRIDGE_MAX - countList(hut.fridge);
  if (countList(hut.bag) === 0 || room <= 0) {
    refuse(countList(hut.bag) ? FULL : '仓库还是空的');
    return;
  }
  // With four pieces in the fridge and five in the storeroom, room is 2: two move and three stay.
  const moved = takeAny(hut.bag, room);
  for (const { id, n } of moved) addTo(hut.fridge, id, n);
  hut.fridgeManual = true;
  const names = knownFoods(moved).map(({ food }) => food.name);
  hut.lastEvent = `把${names.slice(0, 3).join('、')}都放进冰箱了`;
  tasks.feedDone = true;
  const left = countList(hut.bag);
  // She may eat a piece at once and write her own lastEvent over the one above.
  retryMissedMeal(hut);
  saveAndShow('fridge');
  toast(left ? `冰箱满了，还有 ${left} 件留在仓库` : '都放进冰箱了，芷歌会自己找吃的');
}
