import { flag, number, record, text } from '../../core/base/read';
import { ownRecord } from '../../shell/state/own-record';

/** What this phone knows of an account's protection. What the server says takes its place. */
export interface Protection {
  /** The one field that every restriction asks. */
  on: boolean;
  /** Digest of the PIN, for as long as no server can judge it. */
  pwd: string;
  hasPwd: boolean;
  /** When it was switched on here. */
  since: number;
  /** The server has answered for it. */
  server: boolean;
  /** Switched on here, and no server has said yet that it was recorded. */
  unconfirmed: boolean;
  /** The account's security e-mail. */
  email: string;
  /** Switched on by the platform: nobody can leave it in the app. */
  forced: boolean;
  forcedAt: number;
  forceReason: string;
  appealCount: number;
  /** "none", "pending", or how the last one ended. */
  appealStatus: string;
  canAppeal: boolean;
}

const KEY = 'qnl.minor.v1';

/** Stays on the phone when its member signs out, so that it holds from their first moment back. */
export const protection = ownRecord<Protection>({ key: KEY, nobody: 'guest', read: readStored });

function readStored(stored: unknown): Protection {
  const { on, pwd, hasPwd, since, server, unconfirmed, ...rest } = record(stored);
  return {
    on: flag(on),
    pwd: text(pwd),
    hasPwd: flag(hasPwd),
    since: number(since),
    server: flag(server),
    unconfirmed: flag(unconfirmed),
    ...readState(rest),
  };
}

/** Not a secret's safe: it only keeps a PIN from lying on the phone as it was typed. */
export function digest(pin: string): string {
  let sum = 5381;
  for (let i = 0; i < pin.length; i++) sum = (sum * 33 + pin.charCodeAt(i)) % 2 ** 31;
  return `l${sum.toString(36)}`;
}

/** What the server tells of it, besides whether it is on and has a PIN. */
export function readState(sent: unknown) {
  const { email, forced, forcedAt, forceReason, appealCount, appealStatus, canAppeal } =
    record(sent);
  return {
    email: text(email),
    forced: flag(forced),
    forcedAt: number(forcedAt),
    forceReason: text(forceReason),
    appealCount: number(appealCount),
    appealStatus: text(appealStatus) || 'none',
    canAppeal: flag(canAppeal),
  };
}

/** Another page of the app on this phone has changed a record. One that was only deleted still holds. */
export function isNews({ key, newValue }: StorageEvent): boolean {
  return newValue !== null && (key ?? '').startsWith(`${KEY}.`);
}
