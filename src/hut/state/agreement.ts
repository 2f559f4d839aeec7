import { hash } from '../../core/base/hash';
import { isRecord } from '../../core/base/read';
import { type Bin, countList } from '../kitchen/inventory';
import { commonOf, MERGED } from './copy';
import type { Agreed, HutState } from './record';

/**
 * A merge must know who has changed what since both sides held the same. But this phone cannot know what the
 * server holds: a message may have arrived although its answer is lost, and another phone may have written over
 * it. So it keeps what the last copies and messages said, each with the number of each phone's last message that
 * is in it (`heard`). The next copy brings such numbers, too. What it has in common with this phone is the latest
 * of those whose messages it holds.
 *
 *   phones A and B and the server have 100 coins      A keeps 100, heard A: 0
 *   A earns 5, and sends 105 as its message 1         and 105, heard A: 1
 *   A earns 3, and sends 108 as its message 2         and 108, heard A: 2
 *   B spends 2, and A is given one of these copies    copy + what A has changed since
 *     106 coins, heard A: 2    B had seen the 108     106 + (108 - 108) = 106
 *     103 coins, heard A: 1    B had seen the 105     103 + (108 - 105) = 106
 *      98 coins, heard A: 0    B had seen neither      98 + (108 - 100) = 106
 */

/** Another phone looks at the copy before so many have passed. */
const KEPT = 12;

function keep(hut: HutState, said: Agreed, heard: HutState['heard']): void {
  hut.sent.push({ ...said, heard: { ...heard } });
  const oldest = hut.sent.length > KEPT && hut.sent.shift();
  if (oldest) hut.agreed = oldest;
}

/** Before each message. */
export function noteSent(hut: HutState): void {
  hut.heard[hut.phone] = (hut.heard[hut.phone] ?? 0) + 1;
  keep(hut, agreeOn(hut), hut.heard);
}

/** What the hut and a copy that has heard these messages had in common last. */
export function baseOf(hut: HutState, heard: HutState['heard']): Agreed {
  const isIn = (said: Agreed) =>
    Object.entries(said.heard ?? {}).every(([phone, n]) => n <= (heard[phone] ?? 0));
  return hut.sent.filter(isIn).pop() ?? hut.agreed ?? agreeOn(hut);
}

/** A copy has come in, and is part of the hut now. */
export function noteCopy(hut: HutState, copy: Agreed, heard: HutState['heard']): void {
  keep(hut, copy, heard);
  for (const [phone, n] of Object.entries(heard)) {
    hut.heard[phone] = Math.max(n, hut.heard[phone] ?? 0);
  }
}

/** Whether the copy that has come in last holds all that this phone has. */
export function isCommon(hut: HutState): boolean {
  const last = hut.sent.at(-1);
  return digest(last) === digest({ ...agreeOn(hut), whole: last?.whole, heard: last?.heard });
}

/** What both sides hold once the server has a copy of this. */
export function agreeOn(hut: HutState): Agreed {
  const copy = commonOf(hut);
  const marks: Record<string, number> = {};
  for (const field of [...MERGED, 'settings'] as const) marks[field] = digest(copy[field]);
  return {
    marks,
    whole: digest(marks),
    coins: copy.coins,
    cart: copyOf(copy.cart),
    bag: copyOf(copy.bag),
    fridge: copyOf(copy.fridge),
    claims: Object.keys(copy.coinTasks.claims),
  };
}

const BY_ITSELF = [
  'meals',
  'mealsDay',
  'lastMeal',
  'mealHistory',
  'mealPlan',
  'hungerDay',
  'lastEvent',
  'mailNotices',
] as const;

/**
 * For what happens by itself, such as a meal. It happens on every phone alike, so it is no change that
 * the others would have to be told of, and must not happen twice when the copies come together.
 */
export function byItself<T>(hut: HutState, step: () => T): T {
  const marksNow = () => BY_ITSELF.map((field) => [field, digest(hut[field])] as const);
  const before = { marks: marksNow(), bag: copyOf(hut.bag), fridge: copyOf(hut.fridge) };
  const result = step();
  const after = Object.fromEntries(marksNow());
  for (const base of [hut.agreed ?? [], hut.sent].flat()) {
    for (const [field, mark] of before.marks) {
      if (base.marks[field] === mark) base.marks[field] = after[field] ?? mark;
    }
    base.bag = addUp(base.bag, hut.bag, before.bag);
    base.fridge = addUp(base.fridge, hut.fridge, before.fridge);
  }
  return result;
}

/**
 * `list`, changed as `now` has changed since `before`. Of food that the server has not heard of yet less than
 * nothing is left once she has eaten some: the rest of it is new all the same.
 */
export function addUp(list: readonly Bin[], now: readonly Bin[], before: readonly Bin[]): Bin[] {
  const ids = new Set([...list, ...now, ...before].map(({ id }) => id));
  const count = (bins: readonly Bin[], id: string) =>
    countList(bins.filter((bin) => bin.id === id));
  return [...ids]
    .map((id) => ({ id, n: count(list, id) + count(now, id) - count(before, id) }))
    .filter(({ n }) => n !== 0);
}

function copyOf(list: readonly Bin[]): Bin[] {
  return list.map((bin) => ({ ...bin }));
}

/** The same for equal values, also when a server has put their fields into another order. */
export function digest(value: unknown): number {
  const inOrder = (_: string, part: unknown) =>
    isRecord(part) ? Object.fromEntries(Object.entries(part).sort(byName)) : part;
  return hash(JSON.stringify(value, inOrder) ?? '');
}

function byName([a]: [string, unknown], [b]: [string, unknown]): number {
  return a < b ? -1 : 1;
}
