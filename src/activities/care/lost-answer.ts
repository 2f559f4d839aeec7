import { isAway } from '../../core/http';
import { number, record, text } from '../../core/read';
import { refusalOf } from '../../core/request';
import { ownRecord } from '../../shell/own-record';

/** Phones and servers do not quite agree on the time. */
const CLOCKS_APART = 10_000;

interface Attempt {
  text: string;
  at: number;
}

/** The last one without an answer. The phone may have ended the app before it came. */
const unanswered = ownRecord<Attempt>({
  key: 'qnl.mental.unanswered',
  read(stored) {
    const { text: words, at } = record(stored);
    return { text: text(words), at: number(at) };
  },
  leaves: true,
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
  const attempt = isAgain ? before : { text: sending.text, at: Date.now() };
  const known = isAgain ? await find(attempt, sending) : undefined;
  if (!known) unanswered.save(attempt);
  try {
    const sent = known ?? (await sending.send());
    unanswered.save(NONE);
    return sent;
  } catch (error) {
    const { status } = refusalOf(error);
    const isLost = !status || isAway(status);
    const found = isLost ? await find(attempt, sending) : undefined;
    if (found || !isLost) unanswered.save(NONE);
    if (!found) throw error;
    return found;
  }
}

const NONE: Attempt = { text: '', at: 0 };

async function find<T extends Listed>(
  { text: words, at }: Attempt,
  { look }: Sending<T>,
): Promise<T | undefined> {
  const listed = await look().catch(() => []);
  return listed.find((one) => one.text === words && one.ts > at - CLOCKS_APART);
}
