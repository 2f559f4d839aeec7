import { isRecord } from '../../core/read';
import { hash } from '../day/days';
import { type Bin, countList } from '../kitchen/inventory';
import { commonOf, MERGED } from './copy';
import type { Agreed, HutState } from './record';

/**
 * A merge must know who has changed what since both sides held the same. But this phone cannot know what the
 * server holds: a message may have arrived although its answer is lost, and another phone may have written over
 * it. So two states are kept, `agreed` from before the last message and `sent` as that message told it. The copy
 * tells from which it has grown: it carries the number of each phone's last message that is in it (`heard`).
 *
 *   phones A and B and the server have 100 coins      A keeps agreed: 100
 *   A earns 5, and sends 105 as its message 1         and sent: 105
 *   B spends 2, and A is given one of these copies    copy + what A has changed since
 *     103 coins, heard A: 1    B had seen the 105     103 + (105 - 105) = 103
 *      98 coins, heard A: 0    B had not               98 + (105 - 100) = 103
 *
 * From then on A and the server agree on that copy, until A sends its next message.
 */

/** Before each message. What the last one said holds from now on, if the server has taken it. */
export function noteSent(hut: HutState): void {
  if (hut.sent?.isTaken) hut.agreed = hut.sent;
  hut.sent = agreeOn(hut);
  hut.heard[hut.phone] = (hut.heard[hut.phone] ?? 0) + 1;
}

/**
 * The server has taken the message. The base before it is kept all the same: another phone, which did not
 * know of it, may have written over it.
 */
export function noteTaken(hut: HutState): void {
  if (hut.sent) hut.sent.isTaken = true;
}

/** What the hut and a copy that has heard these messages had in common last. */
export function baseOf(hut: HutState, heard: HutState['heard']): Agreed {
  const hasArrived = (heard[hut.phone] ?? 0) >= (hut.heard[hut.phone] ?? 0);
  return (hasArrived && hut.sent) || hut.agreed || agreeOn(hut);
}

/** A copy has come in, and is part of the hut now. */
export function noteCopy(hut: HutState, copy: Agreed, heard: HutState['heard']): void {
  hut.agreed = copy;
  delete hut.sent;
  for (const [phone, n] of Object.entries(heard)) {
    hut.heard[phone] = Math.max(n, hut.heard[phone] ?? 0);
  }
}

/** What both sides hold once the server has a copy of this. */
export function agreeOn(hut: HutState): Agreed {
  const copy = commonOf(hut);
  const marks: Record<string, number> = {};
  for (const field of [...MERGED, 'settings'] as const) marks[field] = digest(copy[field]);
  return {
    marks,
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
  const bases = [hut.agreed, hut.sent].flatMap((base) => (base ? [base] : []));
  const untouched = bases.map(({ marks }) =>
    BY_ITSELF.filter((field) => digest(hut[field]) === marks[field]),
  );
  const before = { bag: copyOf(hut.bag), fridge: copyOf(hut.fridge) };
  const result = step();
  for (const [i, base] of bases.entries()) {
    for (const field of untouched[i] ?? []) base.marks[field] = digest(hut[field]);
    base.bag = addUp(base.bag, hut.bag, before.bag);
    base.fridge = addUp(base.fridge, hut.fridge, before.fridge);
  }
  return result;
}

/** `list`, changed as `now` has changed since `before`. */
export function addUp(list: readonly Bin[], now: readonly Bin[], before: readonly Bin[]): Bin[] {
  const ids = new Set([...list, ...now].map(({ id }) => id));
  const count = (bins: readonly Bin[], id: string) =>
    countList(bins.filter((bin) => bin.id === id));
  return [...ids]
    .map((id) => ({ id, n: count(list, id) + count(now, id) - count(before, id) }))
    .filter(({ n }) => n > 0);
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
