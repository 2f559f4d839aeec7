import type { Fields } from '../base/read';
import { ALT_SERVER, SERVER } from '../base/settings';

/**
 * What the client knows of its server, for as long as the page lives. `API` is this same record with
 * the operations added.
 */
export interface Connection {
  /** "mock" is the demonstration without a server. */
  mode: 'mock' | 'remote';
  /** Origin of the server without a slash at the end; empty in the demonstration. */
  base: string;
  /** The token of the signed-in account; empty when signed out. */
  token: string;
  sse: EventSource | null;
  /** The network bar judges the connection by it. Only replies and lost connections change it. */
  NET: { okAt: number; failAt: number; failStreak: number };
  /** What the phone last said of its network. The network bar asks and keeps it here. */
  NATIVE_NET: Fields | null;

  readonly DEFAULT_BASE: string;
  /** The same server by another line; empty when there is only one. */
  readonly ALT_BASE: string;
  _officialBase: boolean;
  _probeAt: number;
  _probeOk: boolean;
  /** Ends the video or audio upload that was started last. */
  _uploadAbort: (() => void) | null;
}

export const connection: Connection = {
  mode: 'mock',
  base: '',
  token: '',
  sse: null,
  NET: { okAt: 0, failAt: 0, failStreak: 0 },
  NATIVE_NET: null,
  DEFAULT_BASE: SERVER,
  ALT_BASE: ALT_SERVER,
  _officialBase: true,
  _probeAt: 0,
  _probeOk: true,
  _uploadAbort: null,
};

/** The tokens that the session has had: a changed password or another sign-in gives it a new one. */
let tokens: ReadonlySet<string> = new Set();

function addToken(before: string, token: string): void {
  tokens = new Set([...(tokens.has(before) ? tokens : [before]), token]);
}

/** The token before the last sign-in; empty when its member had signed out. */
let former = '';

export function noteSignIn(): void {
  former = connection.token;
}

/** The server had ended the session, and the same member has signed in again: they go on where they were. */
export function goOnAsBefore(): void {
  if (former) addToken(former, connection.token);
}

/** The server ends the old token before this phone hears of the new one. */
let renewal = Promise.resolve();

export function renewToken(coming: Promise<string>, keep: (token: string) => void): Promise<void> {
  const { token: before } = connection;
  const isMine = sameAccount();
  const take = (token: string): void => {
    // Whoever has signed in meanwhile keeps their own token.
    if (!token || !isMine()) return;
    addToken(before, token);
    keep(token);
  };
  renewal = coming.then(take, () => {});
  return renewal;
}

/** Whether the session that had this token has another now. */
export async function isRenewed(token: string): Promise<boolean> {
  await renewal;
  return token !== connection.token && isOneSession(token);
}

function isOneSession(token: string): boolean {
  return connection.token === token || (tokens.has(token) && tokens.has(connection.token));
}

/**
 * Whose answer this is, for work that returns late. It asks whether the account of this moment is still
 * signed in, also under a changed password:
 *
 *   const isMine = sameAccount();
 *   const reply = await API.req(…);
 *   if (isMine()) keep(reply);
 */
export function sameAccount(): () => boolean {
  const { token } = connection;
  return () => isOneSession(token);
}

const STREAK_GAP = 20_000;

export function isRemote(): boolean {
  return connection.mode === 'remote';
}

export function markNetOk(): void {
  Object.assign(connection.NET, { okAt: Date.now(), failAt: 0, failStreak: 0 });
}

export function markNetFail(): void {
  const { NET } = connection;
  const now = Date.now();
  NET.failStreak = now - NET.failAt <= STREAK_GAP ? NET.failStreak + 1 : 1;
  NET.failAt = now;
}
