import { toast } from '../../shell/frame/toast';
import { forgetPlace, render } from '../../shell/page/render';
import { type Cue, sfx } from '../sound/cues';
import type { HutState, Pane } from './record';
import { isInHut, repaintHut } from './repaint';
import { ensure } from './state';
import { save } from './sync';

/** From which screens one comes back to a screen, and finds it as it was left. Into the room that is so from all. */
const RETURNS: Partial<Record<Pane, readonly Pane[]>> = {
  list: ['read'],
  phone: ['shop', 'cart', 'checkout', 'coins', 'mail', 'chatlist', 'chat'],
  cart: ['checkout'],
  mail: ['letter', 'notice'],
  fridge: ['mealHistory'],
  settings: ['aiinfo'],
};

/** Turns the hut to another of its screens. */
export function showPane(pane: Pane, cue: Cue = 'tap', change: Partial<HutState> = {}): void {
  const hut = ensure();
  const isReturn = pane === 'room' || RETURNS[pane]?.includes(hut.pane);
  Object.assign(hut, { pane }, change);
  sfx(cue);
  save();
  if (!isInHut()) return;
  if (!isReturn) forgetPlace();
  render();
}

/** For a change that stays on the same screen. */
export function saveAndShow(cue?: Cue): void {
  save();
  if (cue) sfx(cue);
  repaintHut();
}

export function refuse(why: string): void {
  toast(why);
  sfx('error');
}
