import { sameAccount } from '../core/connection';
import { hash } from '../core/hash';
import { isForeign } from '../core/http';
import { idMap } from '../core/id-map';
import { number, record, text } from '../core/read';
import { mapField } from '../core/read-fields';
import { isAnswer, refusalOf } from '../core/request';
import { DAY } from '../core/time';
import { belongings, farewells } from './belongings';
import { ownRecord } from './own-record';

/** Sent, and not answered yet. */
export interface Attempt {
  /** The server has taken it between these times, or never will. */
  at: number;
  until: number;
  /** As the deed has named them. */
  what: string;
  before: string;
}

export interface Deed<T> {
  /** Tells it from all others, also in the next run of the app. Those of one name go one after the other. */
  name: string;
  /** Which one it is, where several have the same trace: a count of votes shows no region. */
  what?: string;
  send(): Promise<T>;
  /** Where only a change of the server's books is a trace: how they stand before. */
  before?(): Promise<string>;
  /** Looks for its trace there: what the lost answer would have said, or null when there is none. */
  look(attempt: Attempt): Promise<T | null>;
  /** What is said when nobody can tell: 不确定是否已经… */
  unsure: string;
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
    const isTold = isAnswer(error) || refusalOf(error).status === BROKEN;
    throw isTold ? error : new Unsure(unsure);
  }
}

/** By name, the last one that is being done. */
const queue = new Map<string, Promise<unknown>>();
belongings.push(() => queue.clear());

/**
 * What became of an earlier one, for a page that shows the books: its member learns it there, and means a new
 * one from then on. Null when it never arrived, and when nothing was left open.
 */
export async function recallDeed<T>(
  deed: Pick<Deed<T>, 'name' | 'look' | 'unsure'>,
): Promise<T | null> {
  const { name } = deed;
  const attempt = queue.has(name) ? null : formerOf(name);
  if (!attempt) return null;
  const look = async (): Promise<T | null> => {
    const found = await deed.look(attempt);
    // Two pages may look at once, and whoever does it again learns it there: it is told, and paid for, once.
    if (found === null || queue.has(name) || formerOf(name) !== attempt) return null;
    note(name, null);
    return found;
  };
  return lookFor({ ...deed, look }, attempt);
}

async function carryOut<T>(deed: Deed<T>): Promise<T> {
  const { name, what = '', send, before } = deed;
  const isMine = sameAccount();
  const former = formerOf(name);
  const done = former ? await lookFor(deed, former) : null;
  if (done !== null && former?.what === what) return done;
  const books = before ? await before() : '';
  if (!isMine()) throw new Error('deed: the account has left');
  const at = Date.now();
  const attempt = { at, until: at + ARRIVED_AFTER, what, before: books };
  note(name, attempt);
  try {
    const reply = await send();
    if (isForeign(reply)) throw new Error(FOREIGN);
    if (isMine()) note(name, null);
    return reply;
  } catch (error) {
    if (!isMine()) throw error;
    if (isAnswer(error)) note(name, null);
    else {
      const found = await lookFor(deed, attempt);
      if (found !== null) return found;
    }
    throw error;
  }
}

/** One that is not there may still arrive, so it is looked for again before the next one. */
async function lookFor<T>(
  { name, look, unsure }: Pick<Deed<T>, 'name' | 'look' | 'unsure'>,
  attempt: Attempt,
): Promise<T | null> {
  const isMine = sameAccount();
  const found = await look(attempt).catch(() => {
    throw new Unsure(unsure);
  });
  const isClear = found !== null || Date.now() > attempt.until + CLOCKS_APART;
  if (isClear && isMine() && formerOf(name) === attempt) note(name, null);
  return found;
}

/** The sign-in page of a foreign network answers everything, and has done nothing. */
const FOREIGN = '网络异常，请检查网络后重试';

const ARRIVED_AFTER = 30_000;

/** Phones and servers do not quite agree on the time. */
const CLOCKS_APART = 10_000;

/** Whether something that the server has taken at this time can be the deed: others write the same words. */
export function isThen(ts: number, { at, until }: Attempt): boolean {
  return ts > at - CLOCKS_APART && ts < until + CLOCKS_APART;
}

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
  const { at, until, what, before } = record(value);
  const attempt = { at: number(at), until: number(until), what: text(what), before: text(before) };
  return isOver(attempt) ? null : attempt;
});

/** Whoever does the same on another day means it. */
function isOver({ at }: Attempt): boolean {
  return Date.now() - at > DAY;
}

function formerOf(name: string): Attempt | null {
  const attempt = unanswered.get()[keyOf(name)];
  return attempt && !isOver(attempt) ? attempt : null;
}

function note(name: string, attempt: Attempt | null): void {
  const all = unanswered.get();
  if (attempt) all[keyOf(name)] = attempt;
  else delete all[keyOf(name)];
  unanswered.save();
}
