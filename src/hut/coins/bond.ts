import { toast } from '../../shell/frame/toast';
import { dayNumber } from '../day/days';
import { sfx } from '../sound/cues';
import { repaintHut } from '../state/repaint';
import { ensure } from '../state/state';
import { save } from '../state/sync';

/** The tiers of the bond: name, and the points from which on it holds. */
const TIERS = [
  ['初识', 0],
  ['熟悉', 40],
  ['默契', 100],
  ['相伴', 180],
  ['知心', 300],
  ['澄音', 450],
  ['长久', 650],
] as const;

export interface Bond {
  days: number;
  xp: number;
  /** Index of the tier; members see one more. */
  lv: number;
  name: string;
  /** Where this tier begins, and the next one: the same at the top. */
  from: number;
  next: number;
  mealDays: number;
  chatN: number;
  readN: number;
  mailN: number;
}

/** It follows what was lived together, and may sink again when less of that is known. */
export function bondInfo(): Bond {
  const { roomStart, mealHistory, chatMsgs, read, mailRead } = ensure();
  const days = dayNumber(roomStart || Date.now());
  const mealDays = Object.values(mealHistory).filter(
    ({ meals }) => Object.keys(meals).length > 0,
  ).length;
  const chatN = chatMsgs.filter(({ r }) => r === 'u').length;
  const readN = Object.keys(read).length;
  const mailN = Object.keys(mailRead).length;
  const xp = 6 * days + 3 * mealDays + 2 * chatN + 4 * readN + 5 * mailN;
  const lv = TIERS.filter(([, from]) => from <= xp).length - 1;
  const [name, from] = TIERS[lv] ?? TIERS[0];
  const next = TIERS[lv + 1]?.[1] ?? from;
  return { days, xp, lv, name, from, next, mealDays, chatN, readN, mailN };
}

/** From 1 to 7. With it grows her patience in the games. */
export function bondLevel(): number {
  return bondInfo().lv + 1;
}

export function lvGift(level: number): number {
  return level > 0 ? Math.min(60, 10 + 10 * level) : 0;
}

export function isGiftTaken(lv: number): boolean {
  return ensure().bondClaimed?.includes(lv) ?? false;
}

/** The gift of the tier that holds now. One that was passed by is not paid later. */
export function bondClaim(): void {
  const { lv } = bondInfo();
  if (isGiftTaken(lv)) {
    sfx('error');
    toast('这一阶段的成长礼物已经领过了');
    return;
  }
  const hut = ensure();
  const gift = lvGift(lv + 1);
  hut.bondClaimed = [...(hut.bondClaimed ?? []), lv];
  hut.coins += gift;
  save();
  sfx('coin');
  toast(`领到 Lv.${lv + 1} 成长礼物：🪙 ${gift}`);
  repaintHut();
}
