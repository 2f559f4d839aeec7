import { type Fields, record, text } from '../../../core/base/read';
import { toast } from '../../../shell/frame/toast';
import { countOnce, type Deed, Unsure } from '../../../shell/page/deed';
import { once } from '../../../shell/page/once';
import { refreshFlowers } from './wallet';

interface Terms extends Deed<unknown> {
  /** When the server refuses without a word. */
  refused: string;
  /** When the request fails. */
  failed(error: unknown): string;
  /** Takes over the answer, and says so. */
  done(reply: Fields): void;
}

/** Flowers are money: one payment of a kind at a time, and each counts once. */
export const deal = once(async (isMine, _kind: 'claim' | 'tip' | 'gift', terms: Terms) => {
  const { refused, failed, done } = terms;
  let reply: Fields = {};
  let refusal = '';
  try {
    reply = record(await countOnce(terms));
    refusal = text(reply.error) || (Object.keys(reply).length ? '' : refused);
  } catch (error) {
    refusal = error instanceof Unsure ? error.message : failed(error);
  }
  // The next account on this phone has flowers of its own.
  if (!isMine()) return;
  if (refusal) refuse(refusal);
  else done(reply);
});

/** The member may have done it on another phone, and then this page is behind. */
function refuse(words: string): void {
  toast(words);
  void refreshFlowers();
}

export function clientId(kind: 'ft' | 'fg'): string {
  return `${kind}${Date.now()}${Math.floor(Math.random() * 900)}`;
}
