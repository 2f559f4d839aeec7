import { hash } from '../../core/base/hash';
import { idMap } from '../../core/base/id-map';
import { number, record, text } from '../../core/base/read';
import { DAY, HOUR, isWithin, serverDayKey } from '../../core/base/time';
import { mapField } from '../../core/readers/read-fields';
import { farewells } from '../state/belongings';
import { ownRecord } from '../state/own-record';

/** Sent, and not answered yet. */
export interface Attempt {
  /** The server has taken it between these times, or never will. */
  at: number;
  until: number;
  /** As the deed has named them. */
  what: string;
  before: string;
  /** Only of a kind that the next run of the app looks for by itself. */
  name?: string;
}

export const ARRIVED_AFTER = 30_000;

/**
 * Under the name that it had when only words for strangers were noted. It waits for its member: whoever signs
 * out before a vote is answered would vote twice unknowingly.
 */
const unanswered = ownRecord<Record<string, Attempt>>({
  key: 'qnl.mental.unanswered',
  read(stored) {
    const { text: words, at, last } = record(stored);
    const former = text(words) && { [text(words)]: { at, until: number(last) + ARRIVED_AFTER } };
    const attempts = idMap<Attempt>();
    for (const [name, attempt] of Object.entries(readAttempts(former || stored) ?? {})) {
      attempts[keyOf(name)] = attempt;
    }
    return attempts;
  },
});
// Older versions have spelled the names out.
farewells.push(() => unanswered.save());

/** A deed may be named after words for a stranger, and those do not stay on the phone. */
function keyOf(name: string): string {
  return /^#-?\d+$/.test(name) ? name : `#${hash(name)}`;
}

const readAttempts = mapField((value): Attempt | null => {
  const { at, until, what, before, name } = record(value);
  const attempt = { at: number(at), until: number(until), what: text(what), before: text(before) };
  if (isOver(attempt)) return null;
  return name ? { ...attempt, name: text(name) } : attempt;
});

/** Whoever does the same on another day means it. */
function isOver({ at }: Attempt): boolean {
  return !isWithin(DAY, at);
}

/** Whoever tries again shortly after midnight still means the same. */
export function isOfToday({ at }: Pick<Attempt, 'at'>): boolean {
  const now = Date.now();
  return isWithin(HOUR, at, now) || serverDayKey(at) === serverDayKey(now);
}

export function formerOf(name: string): Attempt | null {
  const attempt = unanswered.get()[keyOf(name)];
  return attempt && !isOver(attempt) ? attempt : null;
}

export function note(name: string, attempt: Attempt | null): void {
  const all = unanswered.get();
  if (attempt) all[keyOf(name)] = attempt;
  else delete all[keyOf(name)];
  unanswered.save();
}

/** Those that are looked for without being tried again. */
export function namedOnes(): string[] {
  return Object.values(unanswered.get()).flatMap(({ name }) => name ?? []);
}
