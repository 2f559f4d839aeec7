import { connection } from './connection';

/**
 * What every start needs is asked for while most of the app is still being fetched. Each reply serves
 * whoever asks the same of the same server for the same account, once, and only while it is new.
 */
const early = new Map<string, { reply: Promise<unknown>; askedAt: number }>();

const NEW = 10_000;

export function keepEarly(path: string, reply: Promise<unknown>): void {
  early.set(question(path), { reply, askedAt: Date.now() });
  // Whoever takes it hears of the failure.
  reply.catch(() => {});
}

export function takeEarly(path: string): Promise<unknown> | undefined {
  const found = early.get(question(path));
  early.delete(question(path));
  return found && Date.now() - found.askedAt < NEW ? found.reply : undefined;
}

function question(path: string): string {
  return `${connection.token} ${connection.base}${path}`;
}
