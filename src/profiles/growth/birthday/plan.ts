import { readStored, writeStored } from '../../../core/base/storage';
import type { StoredKey } from '../../../core/base/stored-keys';
import { Store } from '../../../core/document/store';
import { render } from '../../../shell/page/render';
import { ui } from '../../../shell/state/ui';
import { STEPS } from './prose';

/** The day's plan lives on the phone: one for each account and day. */
function keyOfPlan(): StoredKey {
  const day = ui.birthdayZone.data?.today.replaceAll('-', '') ?? '';
  return `qnl.bdayPlan.${Store.get().me.uid ?? ''}.${day}`;
}

/** Which steps are done. */
export function readPlan(): boolean[] {
  const stored = readStored(keyOfPlan());
  return STEPS.map((_, i) => Array.isArray(stored) && stored[i] === true);
}

export function toggleStep(id: string | null): void {
  const step = Math.min(STEPS.length - 1, Math.max(0, Math.trunc(Number(id)) || 0));
  const plan = readPlan().map((isDone, i) => isDone !== (i === step));
  writeStored(keyOfPlan(), plan);
  render();
}
