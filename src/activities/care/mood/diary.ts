import { cut } from '../../../core/base/text';
import { toast } from '../../../shell/frame/toast';
import { once } from '../../../shell/page/once';
import { forgetTaps, isConfirmed } from '../confirm';
import { todayKey } from '../days';
import { paint, popCheck } from '../layer';
import { ONLY_TODAY } from '../server';
import { blankMood, state } from '../state';
import { dropWords, noteOf, wordsIn } from '../written';
import type { DayRecord } from './record';
import { clearRecords, type Outcome, pendingOf, recordMood } from './sync';

/**
 * Today on the card. After midnight it stays the day before until the records are loaded anew: the field
 * must not vanish under whoever is writing.
 */
export function cardDay(): string {
  return state.moodDate || todayKey();
}

export const NOTE_LENGTH = 50;

/** What is known of a day. The server's word comes first, then what still waits for it. */
export function recordFor(date: string): DayRecord | null {
  const { week, today } = state.mood;
  const known = week.find((day) => day.date === date && (day.recorded || day.value > 0));
  if (known) return known;
  if (date !== cardDay()) return null;
  const waiting = pendingOf(date).at(-1);
  if (waiting) return { ...waiting, date, recorded: true, local: true };
  return today.recorded && today.date === date ? today : null;
}

/** The chosen mood; until one is chosen, that of the record. */
export function chosenMood(): number {
  return state.selectedMood || (recordFor(cardDay())?.value ?? 0);
}

const TOLD: Readonly<Record<Outcome, string>> = {
  recorded: '今天的记录已更新',
  waiting: '已记在本地，联网后同步',
  'too late': ONLY_TODAY,
};

export const submitMood = once(async () => {
  const date = todayKey();
  const value = chosenMood();
  if (!value) {
    toast('先选一个最接近今天的心情');
    return;
  }
  const record = recordFor(date);
  const written = wordsIn(noteOf(date)) ?? record?.note ?? '';
  const note = cut(written.trim(), NOTE_LENGTH);
  const before = pendingOf(date).at(-1) ?? record;
  const outcome = await recordMood({ value, note, ts: Date.now(), date, before });
  toast(TOLD[outcome]);
  if (outcome !== 'too late') popCheck();
});

const clearMoods = once(async () => {
  const outcome = await clearRecords();
  if (outcome === 'refused') return;
  const date = cardDay();
  dropWords(noteOf(date));
  Object.assign(state, { mood: blankMood(date), selDate: date, selectedMood: 0 });
  toast(outcome === 'done' ? '心情记录已清除' : '本机记录已清除，服务端数据联网后同步');
});

export function clearData(kind: string): void {
  if (kind !== 'mood') return;
  if (isConfirmed('clear')) {
    forgetTaps();
    void clearMoods();
  }
  paint();
}
