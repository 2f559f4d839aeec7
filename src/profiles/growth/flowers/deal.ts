import { type Fields, record, text } from '../../../core/read';
import { refusalOf } from '../../../core/request';
import { once } from '../../../shell/once';
import { toast } from '../../../shell/toast';
import { refreshFlowers } from './wallet';

interface Terms {
  ask(): Promise<unknown>;
  /**
   * No answer has come, or none of the server's own. Whether it went through all the same: then what the
   * server holds now, as its answer would have said it.
   */
  lookAgain(): Promise<Fields | null>;
  /** When the server refuses without a word. */
  refused: string;
  /** When the request fails. */
  failed(error: unknown): string;
  /** Takes over the answer, and says so. */
  done(reply: Fields): void;
}

/**
 * Flowers are money: a request is sent once, one of a kind at a time, and nobody is told that it failed when
 * it did not.
 */
export const deal = once(async (isMine, _kind: 'claim' | 'tip' | 'gift', terms: Terms) => {
  const { ask, lookAgain, refused, failed, done } = terms;
  let reply: Fields | null = null;
  let refusal = '';
  try {
    reply = record(await ask());
    refusal = text(reply.error) || (Object.keys(reply).length ? '' : refused);
  } catch (error) {
    const { status } = refusalOf(error);
    // Whoever stands before the server may give up on it after it has been paid.
    const isAnswered = status > 0 && status < 500;
    if (!isAnswered) reply = await lookAgain().catch(() => null);
    if (!reply) refusal = failed(error);
  }
  // The next account on this phone has flowers of its own.
  if (!isMine()) return;
  if (reply && !refusal) done(reply);
  else refuse(refusal);
});

/** The member may have done it on another phone, and then this page is behind. */
function refuse(words: string): void {
  toast(words);
  void refreshFlowers();
}

export function clientId(kind: 'ft' | 'fg'): string {
  return `${kind}${Date.now()}${Math.floor(Math.random() * 900)}`;
}
