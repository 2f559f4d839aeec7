/*
 * Turns the music setting into a time of day, a file address and a button label. A setting that
 * names no slot, such as "auto", leaves the choice to the hour.
 */
import type { HutSettings } from '../state/record';

export type Slot = 'morning' | 'noon' | 'afternoon' | 'dusk' | 'night';

/** The pieces of the day: from which hour on, and the file. */
const SLOTS: readonly (readonly [Slot, number, string])[] = [
  ['night', 0, 'night'],
  ['morning', 5, 'dawn'],
  ['noon', 11, 'day'],
  ['afternoon', 14, 'day'],
  ['dusk', 17, 'dusk'],
  ['night', 21, 'night'],
];

/** What members can choose, in the order of the button. */
const CHOICES: readonly (readonly [string, string])[] = [
  ['auto', '随房间'],
  ['morning', '上午'],
  ['noon', '正午'],
  ['afternoon', '午后'],
  ['dusk', '黄昏'],
  ['night', '深夜'],
];

/**
 * Part of the address, so a new value makes browsers fetch the files anew.
 */
const BGM_VER = 'b16';

/**
 * The last row that has begun wins, so SLOTS must stay sorted by hour: at 15 the rows from 0 to 14
 * remain, which gives "afternoon".
 */
export function bgmKey({ music }: HutSettings): Slot {
  const chosen = SLOTS.find(([slot]) => slot === music);
  if (chosen) return chosen[0];
  const hour = new Date().getHours();
  return SLOTS.filter(([, from]) => from <= hour).pop()?.[0] ?? 'night';
}

export function bgmSource(slot: Slot): string {
  const file = SLOTS.find(([one]) => one === slot)?.[2] ?? 'night';
  return `bgm-hut-${file}.wav?v=${BGM_VER}`;
}

export function musicLabel({ music }: HutSettings): string {
  return CHOICES.find(([choice]) => choice === music)?.[1] ?? '随房间';
}

/**
 * After "night" the index runs past the end and gives "auto"; an unknown setting is found at -1,
 * and so gives the first choice, "auto" too.
 */
export function nextMusic({ music }: HutSettings): string {
  const at = CHOICES.findIndex(([choice]) => choice === music);
  return CHOICES[at + 1]?.[0] ?? 'auto';
}
