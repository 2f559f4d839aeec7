import { type Fields, flag, isRecord, listOf, number, record, text } from '../../../core/base/read';
import { time } from '../../../core/readers/read-fields';

export interface Quote {
  text: string;
  from: string;
}

export interface DayRecord {
  date: string;
  /** 1 to 5, 0 for none. */
  value: number;
  note: string;
  ts: number;
  recorded: boolean;
  /** Whether the entry still waits on this phone for the server. */
  local?: true;
}

export interface MoodData {
  today: DayRecord;
  /** Days in a row. */
  streak: number;
  week: DayRecord[];
}

function readMoodValue(value: unknown): number {
  return Math.min(5, Math.max(0, Math.round(number(value))));
}

export function readDay(sent: unknown): DayRecord {
  const day = record(sent);
  return {
    date: text(day.date),
    value: readMoodValue(day.value),
    note: text(day.note),
    ts: time(day.ts),
    recorded: flag(day.recorded),
  };
}

/** Streak and week, as far as a reply names them. */
export function readCourse({ streak, week }: Fields): Partial<MoodData> {
  return {
    ...(streak !== undefined &&
      streak !== null && { streak: Math.max(0, Math.round(number(streak))) }),
    ...(Array.isArray(week) && { week: listOf(week, readDay) }),
  };
}

export function readQuote(sent: unknown): Quote | null {
  if (!isRecord(sent)) return null;
  const quote = { text: text(sent.text), from: text(sent.from) };
  return quote.text || quote.from ? quote : null;
}
