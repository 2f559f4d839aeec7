import { API } from '../../core/api';
import { ask } from '../../core/base/native';
import { isRecord, parseJson } from '../../core/base/read';

/** Why members cannot reach the community; null while they can. */
export type NetTrouble = 'wifi' | 'unstable' | 'offline';

/** A success this recent outweighs the system, which calls some working networks offline. */
const GOOD_FOR = 90_000;
const BAD_FOR = 45_000;

export function netTrouble(): NetTrouble | null {
  const { failAt, okAt, failStreak } = API.NET;
  const report = refreshNativeNet();
  const offline = navigator.onLine === false && !wasReachable();
  if (offline && report?.wifi === true && report.validated === false) return 'wifi';
  // One background request that fails says nothing yet.
  if (failAt > okAt && Date.now() - failAt < BAD_FOR && failStreak >= 2) return 'unstable';
  return offline ? 'offline' : null;
}

export function wasReachable(): boolean {
  return API.NET.okAt > 0 && Date.now() - API.NET.okAt < GOOD_FOR;
}

/** Asks the phone about its network; without an answer its last report stays. */
function refreshNativeNet(): typeof API.NATIVE_NET {
  const report = parseJson(ask('networkInfo') ?? '');
  if (isRecord(report)) API.NATIVE_NET = report;
  return API.NATIVE_NET;
}
