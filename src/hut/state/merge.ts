import { isRecord, record } from '../../core/read';
import { joinClaims, markClaimed, paidTwice } from '../coins/claims';
import { hash } from '../day/days';
import { type Bin, countList } from '../kitchen/inventory';
import { NOTICES_KEPT } from '../writing/notices';
import { HUT, readGivenSettings } from './read-hut';
import { type Agreed, type HutNotice, type HutSettings, type HutState, newHut } from './record';

/**
 * The server keeps a copy of the hut for the account's other phones. Both sides may have changed since
 * they last agreed: what only one side changed is taken from there, what can be counted adds up, and
 * maps are joined. So no coin, food or letter is lost, whichever phone speaks first.
 */

const MERGED = [
  'name',
  'named',
  'roomStart',
  'seed',
  'read',
  'last',
  'guided',
  'coins',
  'cart',
  'bag',
  'fridge',
  'meals',
  'mealsDay',
  'lastMeal',
  'mealHistory',
  'coinTasks',
  'mailRead',
  'mailNotices',
  'mailBodies',
  'chatRulesSkip',
  'mealPlan',
  'hungerDay',
  'hungerChatDay',
  'noteText',
  'noteDay',
  'diarySnap',
  'phoneTab',
  'lastEvent',
  'fridgeManual',
  'fridgeRule',
] as const;
type Field = (typeof MERGED)[number];
type Shared = Pick<HutState, Field>;

/** Where the member is looking. It goes along, and is never taken back: another phone turns no page here. */
const LOOKING = ['pane', 'idx', 'mailOpen', 'confirmBuy'] as const;

type Common = Pick<HutState, Field | (typeof LOOKING)[number] | 'settings'>;

/** What the server keeps. Its settings also say which message of each phone is in it. */
export interface CloudState extends Common {
  settings: HutSettings & Pick<HutState, 'heard'>;
}

export function cloudOf(hut: HutState): CloudState {
  const { settings, heard } = hut;
  return { ...commonOf(hut), settings: { ...settings, heard } };
}

function commonOf(hut: HutState): Common {
  const copy: Record<string, unknown> = {};
  for (const field of [...MERGED, ...LOOKING, 'settings'] as const) copy[field] = hut[field];
  // While another name is being chosen the old one holds, or other phones would find none.
  copy.name = hut.name || hut.prevName || '';
  return copy as unknown as Common;
}

/** Takes over the server's copy. */
export function mergeCopy(hut: HutState, copy: Readonly<Record<string, unknown>>): void {
  const ours = commonOf(hut);
  const theirs = readCopy(copy, ours);
  const settings = readGivenSettings(copy.settings);
  const there = agreeOn({ ...hut, ...theirs, settings: { ...hut.settings, ...settings } });
  const heard = HUT.heard(record(copy.settings).heard) ?? {};
  const hasArrived = (heard[hut.phone] ?? 0) >= (hut.heard[hut.phone] ?? 0);
  const agreed = (hasArrived && hut.sent) || hut.agreed || agreeOn(hut);
  const isOurs = (field: Field | 'settings') => digest(ours[field]) !== agreed.marks[field];

  const merged: Shared = { ...ours, ...theirs };
  for (const field of MERGED) {
    if (isOurs(field)) Object.assign(merged, { [field]: both(field, ours, theirs) });
  }
  const twice = paidTwice(ours.coinTasks, theirs.coinTasks, agreed.claims);
  merged.coins = Math.max(0, theirs.coins + ours.coins - agreed.coins - twice);
  for (const list of ['cart', 'bag', 'fridge'] as const) {
    merged[list] = addUp(theirs[list], ours[list], agreed[list]);
  }
  // These three speak of one day.
  const ofMeals = ['meals', 'mealsDay', 'lastMeal'] as const;
  if (ofMeals.some(isOurs) && ours.mealsDay !== theirs.mealsDay) {
    const { meals, mealsDay, lastMeal } = ours.mealsDay > theirs.mealsDay ? ours : theirs;
    Object.assign(merged, { meals, mealsDay, lastMeal });
  }
  merged.mealPlan = theirs.mealPlan;

  if (hut.prevName) hut.prevName = merged.name;
  Object.assign(hut, merged, {
    name: hut.prevName ? '' : merged.name,
    settings: isOurs('settings')
      ? { ...settings, ...hut.settings }
      : { ...hut.settings, ...settings },
    agreed: there,
  });
  delete hut.sent;
  for (const [phone, n] of Object.entries(heard)) {
    hut.heard[phone] = Math.max(n, hut.heard[phone] ?? 0);
  }
}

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

/** An empty field of theirs is empty; one that they do not send stays as it is here. */
function readCopy(copy: Readonly<Record<string, unknown>>, ours: Common): Shared {
  const blank = { ...newHut(), coins: 0 };
  const theirs: Record<string, unknown> = {};
  for (const field of MERGED) {
    const sent = Object.hasOwn(copy, field) ? copy[field] : undefined;
    const value = sent === null ? blank[field] : sent === undefined ? undefined : HUT[field](sent);
    theirs[field] = value === undefined ? ours[field] : value;
  }
  return theirs as unknown as Shared;
}

/** A field that this phone has changed, and the other side perhaps too. */
function both(field: Field, ours: Shared, theirs: Shared): unknown {
  const here = ours[field];
  const there = theirs[field];
  if (field === 'coinTasks') return joinTasks(ours.coinTasks, theirs.coinTasks);
  if (field === 'mailNotices') return joinNotices(ours.mailNotices, theirs.mailNotices);
  if (field === 'roomStart') return Math.min(ours.roomStart, theirs.roomStart || ours.roomStart);
  if (!isRecord(here) || !isRecord(there)) return here;
  // Her pages and letters stay as they were first read, wherever that was.
  const isWritten = field === 'diarySnap' || field === 'mailBodies';
  return Object.assign(there, isWritten ? { ...here, ...there } : here);
}

/** What was done on one phone today counts as done; a payment is not made twice. */
function joinTasks(ours: HutState['coinTasks'], theirs: HutState['coinTasks']) {
  const later = ours.day >= theirs.day ? ours : theirs;
  const checkMilestone = Math.max(ours.checkMilestone, theirs.checkMilestone);
  const claims = joinClaims(ours, theirs);
  if (ours.day !== theirs.day) return markClaimed({ ...later, checkMilestone, claims });
  return {
    day: ours.day,
    likes: ours.likes || theirs.likes,
    feedDone: ours.feedDone || theirs.feedDone,
    feedClaimed: ours.feedClaimed || theirs.feedClaimed,
    checkMilestone,
    claimedExtra: Object.assign(theirs.claimedExtra, ours.claimedExtra),
    chatCount: Math.max(ours.chatCount, theirs.chatCount),
    shopDone: ours.shopDone || theirs.shopDone,
    mailDone: ours.mailDone || theirs.mailDone,
    diaryDone: ours.diaryDone || theirs.diaryDone,
    claims,
  };
}

function joinNotices(ours: HutNotice[], theirs: HutNotice[]): HutNotice[] {
  const known = new Set(ours.map(({ id }) => id));
  const all = [...ours, ...theirs.filter(({ id }) => !known.has(id))];
  return all.sort((a, b) => b.ts - a.ts).slice(0, NOTICES_KEPT);
}

/** `list`, changed as `now` has changed since `before`. */
function addUp(list: readonly Bin[], now: readonly Bin[], before: readonly Bin[]): Bin[] {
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
function digest(value: unknown): number {
  const inOrder = (_: string, part: unknown) =>
    isRecord(part) ? Object.fromEntries(Object.entries(part).sort(byName)) : part;
  return hash(JSON.stringify(value, inOrder) ?? '');
}

function byName([a]: [string, unknown], [b]: [string, unknown]): number {
  return a < b ? -1 : 1;
}
