import { connection } from './connection';

/**
 * What every start needs is asked for while most of the app is still being fetched. Each reply serves
 * whoever asks the same of the same server for the same account, once, and only while it is new.
 */
const early = new Map<string, { reply: Promise<unknown>; askedAt: number }>();

/** The slowest lines bring the app itself only after half a minute, and have nothing to spare. */
const NEW = 60_000;

export function keepEarly(path: string, reply: Promise<unknown>): void {
  const asked = question(path);
  early.set(asked, { reply, askedAt: Date.now() });
  // What failed before anybody wanted it is asked again.
  reply.catch(() => early.delete(asked));
}

export function takeEarly(path: string): Promise<unknown> | undefined {
  const found = early.get(question(path));
  early.delete(question(path));
  return found && Date.now() - found.askedAt < NEW ? found.reply : undefined;
}

function question(path: string): string {
  return `${connection.token} ${connection.base}${path}`;
}
