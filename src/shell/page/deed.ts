import { MIN } from '../../core/base/time';
import { sameAccount } from '../../core/server/connection';
import { isForeign } from '../../core/server/http';
import { isAnswer, refusalOf, Unsent } from '../../core/server/request';
import { belongings } from '../state/belongings';
import { ARRIVED_AFTER, type Attempt, formerOf, isOfToday, namedOnes, note } from './unanswered';

export type { Attempt } from './unanswered';

/** How the server's books are asked for a deed. */
export interface Lookup<T> {
  /** Tells it from all others, also in the next run of the app. Those of one name go one after the other. */
  name: string;
  /** Looks for its trace there: what the lost answer would have said, or null when there is none. */
  look(attempt: Attempt): Promise<T | null>;
  /** Others may undo it, as they lift a ban: then it can be done again. */
  canEnd?(attempt: Attempt): boolean;
  /** What is said when nobody can tell: 不确定是否已经… */
  unsure: string;
}

export interface Deed<T> extends Lookup<T> {
  /** Which one it is, where several have the same trace: a count of votes shows no region. */
  what?: string;
  send(): Promise<T>;
  /**
   * Where only a change of the server's books is a trace: how they stand before. Others change them too, so `look`
   * compares only what the deed itself changes, and by how much.
   */
  before?(): Promise<string>;
}

/** Whether the deed counts cannot be learned now. Nobody can do it again before that is clear. */
export class Unsure extends Error {}

/**
 * Does what must not happen twice, such as a vote or a payment. An answer may get lost, also because the phone
 * has ended the app; then the server's books tell whether the deed is done, before anybody is told that it
 * failed or does it again:
 *
 *   const reply = await countOnce({
 *     name: `claim ${id}`,
 *     send: () => API.claim(id),
 *     look: async () => ((await askForTasks()).some(isClaimed) ? {} : null),
 *     unsure: '不确定是否已经领取，请稍后再试',
 *   });
 *
 * It rejects like the request when the deed is not done.
 */
export function countOnce<T>(deed: Deed<T>): Promise<T> {
  const isMine = sameAccount();
  const start = (): Promise<T> => {
    if (!isMine()) throw new Error('deed: the account has left');
    return carryOut(deed);
  };
  const mine = (queue.get(deed.name) ?? Promise.resolve()).then(start, start);
  queue.set(deed.name, mine);
  const leave = (): void => {
    if (queue.get(deed.name) === mine) queue.delete(deed.name);
  };
  mine.then(leave, leave);
  return mine;
}

/** The server itself says that it could not do it. Gateways have other numbers. */
const BROKEN = 500;

/** For what leaves no trace in the books: whoever gets no answer is told so, and not that it has failed. */
export async function orUnsure<T>(request: Promise<T>, unsure: string): Promise<T> {
  try {
    return await request;
  } catch (error) {
    const isPast = hasFailed(error) || refusalOf(error).status === BROKEN;
    throw isPast ? error : new Unsure(unsure);
  }
}

function hasFailed(error: unknown): boolean {
  return isAnswer(error) || error instanceof Unsent;
}

/** By name, the last one that is being done. */
const queue = new Map<string, Promise<unknown>>();
belongings.push(() => queue.clear());

/**
 * What became of an earlier one, for a page that shows the books: its member learns it there, and means a new
 * one from then on. Null when it never arrived, and when nothing was left open.
 */
export async function recallDeed<T>(deed: Lookup<T>): Promise<T | null> {
  const { name } = deed;
  const attempt = queue.has(name) ? null : formerOf(name);
  if (!attempt) return null;
  const look = async (): Promise<T | null> => {
    const found = await lookOnce(deed, attempt);
    // Two pages may look at once, and whoever does it again learns it there: it is told, and paid for, once.
    if (found === null || queue.has(name) || formerOf(name) !== attempt) return null;
    note(name, null);
    return found;
  };
  return lookFor({ ...deed, look }, attempt);
}

/**
 * What becomes of one whose answer is lost:
 *
 *    0 s   a vote is cast              noted on the phone, then sent
 *   25 s   nobody has answered         the books tell that it counts, or the member reads that it has failed
 *   30 s   the member taps again       the books are asked first, since the vote may still be on its way
 *   45 s   it can no longer arrive     the books are asked once more: without a trace of it, its note goes
 *   later  the member taps again       where there was a trace, the vote is theirs and nothing is sent
 *   next day                           the same tap means another vote
 */
async function carryOut<T>(deed: Deed<T>): Promise<T> {
  const { name, what = '', send, before } = deed;
  const isMine = sameAccount();
  const former = formerOf(name);
  // What was found on another day is no answer to a new one.
  const isTold = former && arrived.has(former) && !isOfToday(former);
  const done = former && !isTold ? await lookFor(deed, former) : null;
  if (done !== null && former?.what === what) return done;
  // Where nobody can read, one can still write.
  const books = before ? await before().catch(() => null) : '';
  if (!isMine()) throw new Error('deed: the account has left');
  const attempt = books === null ? null : attemptOf(deed, what, books);
  note(name, attempt);
  try {
    const reply = await send();
    if (isForeign(reply)) throw new Error(FOREIGN);
    if (isMine()) note(name, null);
    return reply;
  } catch (error) {
    if (!isMine()) throw error;
    if (hasFailed(error)) {
      note(name, null);
      throw error;
    }
    if (!attempt) throw new Unsure(deed.unsure);
    open.set(name, deed);
    awaitEnd();
    const found = await lookFor(deed, attempt);
    if (found !== null) return found;
    throw error;
  }
}

function attemptOf({ name }: Lookup<unknown>, what: string, before: string): Attempt {
  const at = Date.now();
  const attempt = { at, until: at + ARRIVED_AFTER, what, before };
  return kindOf(name) ? { ...attempt, name } : attempt;
}

/** One that is not there may still arrive, so it is looked for again before the next one. */
async function lookFor<T>(deed: Lookup<T>, attempt: Attempt): Promise<T | null> {
  const isMine = sameAccount();
  const found = await lookOnce(deed, attempt).catch(() => {
    throw new Unsure(deed.unsure);
  });
  const isClear = found !== null || isOut(attempt);
  if (isClear && isMine() && formerOf(deed.name) === attempt) note(deed.name, null);
  return found;
}

/** The sign-in page of a foreign network answers everything, and has done nothing. */
const FOREIGN = '网络异常，请检查网络后重试';

/** The request can no longer arrive. */
function isOut({ until }: Attempt): boolean {
  return Date.now() > until + 10_000;
}

/**
 * Those that were left open, by name. Each is looked for as soon as it is out, or there is a line again: whatever
 * others change in the books later must not look like its trace.
 */
const open = new Map<string, Lookup<unknown>>();

/** What was found there waits for the member, who has been told that nothing is sure. */
const arrived = new WeakMap<Attempt, unknown>();

async function lookOnce<T>(deed: Lookup<T>, attempt: Attempt): Promise<T | null> {
  const isKnown = arrived.has(attempt) && !deed.canEnd?.(attempt);
  // It was found by a look for the same deed.
  return isKnown ? (arrived.get(attempt) as T) : deed.look(attempt);
}

const LOOK_EVERY = 20_000;
let timer = 0;

function awaitEnd(): void {
  clearTimeout(timer);
  if (open.size) timer = setTimeout(settleDeeds, LOOK_EVERY) as unknown as number;
}
belongings.push(() => {
  open.clear();
  awaitEnd();
});

/** Rooms that come later look for theirs as well. */
let hasBegun = false;

/** Also for what an earlier run of the app has left open. */
export function settleDeeds(): void {
  hasBegun = true;
  for (const name of namedOnes()) {
    const attempt = formerOf(name);
    const deed = attempt && !arrived.has(attempt) && kindOf(name)?.(name);
    if (deed && !open.has(name)) open.set(name, deed);
  }
  for (const deed of open.values()) void settle(deed).catch(() => {});
  awaitEnd();
}

async function settle(deed: Lookup<unknown>): Promise<void> {
  const { name } = deed;
  const attempt = formerOf(name);
  if (attempt && !isOut(attempt)) return;
  const found = attempt && (await lookOnce(deed, attempt));
  if (formerOf(name) !== attempt || queue.has(name)) return;
  open.delete(name);
  if (!attempt) return;
  if (found === null) note(name, null);
  // Of all others the books tell themselves, also when it is another day.
  else if (kindOf(name)) arrived.set(attempt, found);
}

type Kind = (name: string) => Lookup<unknown>;

const kinds = new Map<string, Kind>();

function kindOf(name: string): Kind | undefined {
  return kinds.get(name.slice(0, name.indexOf(':')));
}

/**
 * Deeds whose traces can come from others too, such as penalties. When the phone ends the app before it is clear
 * what has become of one, the next run looks before anybody tries again. It knows them by kind and object:
 *
 *   const giftTo = deedsOf('gift', (friend) => ({ look: …, unsure: … }));
 *   countOnce({ ...giftTo(uid), send: … });
 */
export function deedsOf<T extends Omit<Lookup<unknown>, 'name'>>(
  kind: string,
  one: (about: string) => T,
): (about: string) => T & { name: string } {
  const named = (name: string) => ({ name, ...one(name.slice(kind.length + 1)) });
  kinds.set(kind, named);
  if (hasBegun) setTimeout(settleDeeds);
  return (about) => named(`${kind}:${about}`);
}

/** The clocks of phones and servers may be minutes apart. */
const CLOCKS_APART = 5 * MIN;

/** Whether something that the server has taken at this time can be the deed: others write the same words. */
export function isThen(ts: number, { at, until }: Attempt): boolean {
  return ts > at - CLOCKS_APART && ts < until + CLOCKS_APART;
}

/** For `before`: the same words that stand there already. */
export function idsOf(those: readonly { id: string }[]): string {
  return those.map(({ id }) => id).join(' ');
}

/** Whether the words that stand there now are the deed, and not those from before. */
export function isNew(one: { id: string; ts: number }, attempt: Attempt): boolean {
  return !attempt.before.split(' ').includes(one.id) && isThen(one.ts, attempt);
}
