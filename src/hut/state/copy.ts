import { HUT } from './read-hut';
import { type HutSettings, type HutState, newHut } from './record';

/** What the phones of an account share of its hut, field by field. */
export const MERGED = [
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
export type Field = (typeof MERGED)[number];
export type Shared = Pick<HutState, Field>;

/** Where the member is looking. It goes along, and is never taken back: another phone turns no page here. */
const LOOKING = ['pane', 'idx', 'mailOpen', 'confirmBuy'] as const;

export type Common = Pick<HutState, Field | (typeof LOOKING)[number] | 'settings'>;

/** What the server keeps. Its settings also say which message of each phone is in it. */
export interface CloudState extends Common {
  settings: HutSettings & Pick<HutState, 'heard'>;
}

export function cloudOf(hut: HutState): CloudState {
  const { settings, heard } = hut;
  return { ...commonOf(hut), settings: { ...settings, heard } };
}

export function commonOf(hut: HutState): Common {
  const copy: Record<string, unknown> = {};
  for (const field of [...MERGED, ...LOOKING, 'settings'] as const) copy[field] = hut[field];
  // While another name is being chosen the old one holds, or other phones would find none.
  copy.name = hut.name || hut.prevName || '';
  return copy as unknown as Common;
}

/** An empty field of theirs is empty; one that they do not send stays as it is here. */
export function readCopy(copy: Readonly<Record<string, unknown>>, ours: Common): Shared {
  const blank = { ...newHut(), coins: 0 };
  const theirs: Record<string, unknown> = {};
  for (const field of MERGED) {
    const sent = Object.hasOwn(copy, field) ? copy[field] : undefined;
    const value = sent === null ? blank[field] : sent === undefined ? undefined : HUT[field](sent);
    theirs[field] = value === undefined ? ours[field] : value;
  }
  return theirs as unknown as Shared;
}
