import { API } from '../../../core/api';
import { type Fields, record, text } from '../../../core/read';
import { refusalOf } from '../../../core/request';
import { render } from '../../../shell/render';
import { toast } from '../../../shell/toast';
import { ui } from '../../../shell/ui';
import { refreshFlowers } from './wallet';

interface Deal {
  /** One of a kind at a time. */
  flag: 'flowerClaiming' | 'flowerTipping' | 'flowerGifting';
  ask(): Promise<unknown>;
  /**
   * No answer has come, or none of the server's own. Whether it went through all the same: then what the server holds now, as its answer
   * would have said it.
   */
  lookAgain(): Promise<Fields | null>;
  /** When the server refuses without a word. */
  refused: string;
  /** When the request fails. */
  failed(error: unknown): string;
  /** Takes over the answer, and says so. */
  done(reply: Fields): void;
}

/** Flowers are money: a request is sent once, and nobody is told that it failed when it did not. */
export async function deal({ flag, ask, lookAgain, refused, failed, done }: Deal): Promise<void> {
  if (ui[flag]) return;
  ui[flag] = true;
  render();
  const { token } = API;
  const end = (settle: () => void): void => {
    // The next account on this phone has flowers of its own.
    if (API.token !== token) return;
    ui[flag] = false;
    settle();
    render();
  };
  try {
    const reply = record(await ask());
    const refusal = text(reply.error) || (Object.keys(reply).length ? '' : refused);
    end(() => (refusal ? refuse(refusal) : done(reply)));
  } catch (error) {
    const { status } = refusalOf(error);
    // Whoever stands before the server may give up on it after it has been paid.
    const isAnswered = status > 0 && status < 500;
    const found = isAnswered ? null : await lookAgain().catch(() => null);
    end(() => (found ? done(found) : refuse(failed(error))));
  }
}

/** The member may have done it on another phone, and then this page is behind. */
function refuse(words: string): void {
  toast(words);
  void refreshFlowers();
}

export function clientId(kind: 'ft' | 'fg'): string {
  return `${kind}${Date.now()}${Math.floor(Math.random() * 900)}`;
}
