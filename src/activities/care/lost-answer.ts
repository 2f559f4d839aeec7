import { isAway } from '../../core/http';
import { refusalOf } from '../../core/request';

/** Phones and servers do not quite agree on the time. */
const CLOCKS_APART = 10_000;

/**
 * The server may have taken what was written although its answer was lost. Strangers would read it twice,
 * so its lists are looked through before the member is asked to send it again. Throws the failure when it
 * stands in none.
 */
export async function findSent<T extends { text: string; ts: number }>(
  failure: unknown,
  sent: { text: string; at: number },
  look: () => Promise<readonly T[]>,
): Promise<T> {
  const { status } = refusalOf(failure);
  const listed = !status || isAway(status) ? await look().catch(() => []) : [];
  const found = listed.find((one) => one.text === sent.text && one.ts > sent.at - CLOCKS_APART);
  if (!found) throw failure;
  return found;
}
