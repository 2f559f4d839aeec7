import { idMap } from '../../core/base/id-map';
import { number } from '../../core/base/read';
import type { CoinTasks } from '../state/record';

/** What each task pays, in coins. */
export const REWARDS: Readonly<Record<string, number>> = idMap({
  likes: 10,
  check: 10,
  feed: 5,
  chat: 6,
  mail: 5,
  shop: 5,
  diary: 3,
});

/** So many payments are remembered: those of more than a week. */
const REMEMBERED = 60;

/** Days come again when a phone's clock was wrong, and each is paid for once. Check-ins count by threes, not by days. */
export function noteClaim(tasks: CoinTasks, key: string): void {
  const { claims, day, checkMilestone } = tasks;
  claims[`${key} ${key === 'check' ? checkMilestone : day}`] = Date.now();
  markClaimed(tasks);
}

/** Sets what other versions of the app ask for, too. */
export function markClaimed(tasks: CoinTasks): CoinTasks {
  const { claims, claimedExtra, day } = tasks;
  for (const key of Object.keys(REWARDS)) {
    if (!claims[`${key} ${day}`]) continue;
    if (key === 'likes') tasks.likes = true;
    else if (key === 'feed') tasks.feedClaimed = true;
    else claimedExtra[key] = true;
  }
  return tasks;
}

/**
 * What one phone has bought from the server, another may find there, too, and only one of them pays. False when it
 * is paid for already. The price stands in the name, for it is the server's.
 */
export function notePayment({ claims }: CoinTasks, what: string, price: number): boolean {
  const name = `${what} -${price}`;
  if (claims[name]) return false;
  claims[name] = Date.now();
  return true;
}

function coinsOf(name: string): number {
  const [key = '', , price] = name.split(' ');
  return REWARDS[key] ?? number(price);
}

export function joinClaims(ours: CoinTasks, theirs: CoinTasks): CoinTasks['claims'] {
  const all = Object.entries({ ...theirs.claims, ...ours.claims });
  return idMap(Object.fromEntries(all.sort(([, a], [, b]) => b - a).slice(0, REMEMBERED)));
}

/** Coins that two phones have both been given for the same since they last agreed; less than 0 for what both have paid. */
export function paidTwice(
  ours: CoinTasks,
  theirs: CoinTasks,
  agreed: readonly string[] | undefined,
): number {
  return Object.keys(ours.claims)
    .filter((name) => name in theirs.claims && agreed && !agreed.includes(name))
    .reduce((sum, name) => sum + coinsOf(name), 0);
}
