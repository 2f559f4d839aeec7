import { toast } from '../../shell/toast';
import { type Cue, sfx } from '../sound/cues';
import type { HutState, Pane } from './record';
import { repaintHut } from './repaint';
import { ensure } from './state';
import { save } from './sync';

/** Turns the hut to another of its screens. */
export function showPane(pane: Pane, cue: Cue = 'tap', change: Partial<HutState> = {}): void {
  Object.assign(ensure(), { pane }, change);
  sfx(cue);
  save();
  repaintHut();
}

/** After a change on the same screen. */
export function saveAndShow(cue?: Cue): void {
  save();
  if (cue) sfx(cue);
  repaintHut();
}

export function refuse(why: string): void {
  toast(why);
  sfx('error');
}
