import { isAway } from '../../core/http';
import { number, record, text } from '../../core/read';
import { refusalOf } from '../../core/request';
import { ownRecord } from '../../shell/own-record';

/** Phones and servers do not quite agree on the time. */
const CLOCKS_APART = 10_000;

/** The server has taken a request by then, or never will. */
const ARRIVED_AFTER = 30_000;

interface Attempt {
  text: string;
  at: number;
  /** When it was repeated last, while nobody could say what had become of it. */
  last: number;
}

/** The last one without an answer. The phone may have ended the app before it came. */
const unanswered = ownRecord<Attempt>({
  key: 'qnl.mental.unanswered',
  read(stored) {
    const { text: words, at, last } = record(stored);
    return { text: text(words), at: number(at), last: number(last) };
  },
});

interface Listed {
  text: string;
  ts: number;
}

interface Sending<T> {
  text: string;
  send(): Promise<T | null>;
  /** What the server has of the kind. */
  look(): Promise<readonly T[]>;
}

/**
 * The server may have taken what was written although its answer was lost. Strangers would read it twice,
 * so its lists are looked through before the member is asked to send it again, and before that is done.
 */
export async function sendOnce<T extends Listed>(sending: Sending<T>): Promise<T | null> {
  const before = unanswered.get();
  const isAgain = before.text === sending.text;
  const listed = isAgain ? await sending.look().catch(() => null) : [];
  const known = listed?.find((one) => isOf(before, one));
  const now = Date.now();
  const attempt = { text: sending.text, at: listed ? now : before.at, last: now };
  if (!known) unanswered.save(attempt);
  try {
    const sent = known ?? (await sending.send());
    unanswered.save(NONE);
    return sent;
  } catch (error) {
    const { status } = refusalOf(error);
    const isLost = !status || isAway(status);
    const found = isLost ? await sending.look().catch(() => []) : [];
    const arrived = found.find((one) => isOf(attempt, one));
    if (arrived || !isLost) unanswered.save(NONE);
    if (!arrived) throw error;
    return arrived;
  }
}

const NONE: Attempt = { text: '', at: 0, last: 0 };

/** Others write the same words on another evening, and the lists name nobody. */
function isOf({ text: words, at, last }: Attempt, one: Listed): boolean {
  const isThen = one.ts > at - CLOCKS_APART && one.ts < last + ARRIVED_AFTER + CLOCKS_APART;
  return one.text === words && isThen;
}
