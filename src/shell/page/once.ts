import { sameAccount } from '../../core/server/connection';
import { paintLayers } from '../frame/layers';
import { toastError } from '../frame/toast';
import { belongings } from '../state/belongings';
import { render } from './render';

/**
 * An action that waits for the server. Until it has ended, the same tap does nothing; a failure is said,
 * unless another account has signed in meanwhile. Page and layers are painted at its beginning and its end,
 * and buttons ask `isBusy`:
 *
 *   const claim = once(async (isMine, mailId: string) => {
 *     const reply = await API.req(…);
 *     if (isMine()) keep(reply);
 *   }, '领取失败');
 *
 *   html`<button ${attr('disabled', claim.isBusy(mail.id))} …>`
 *
 * Texts and numbers that it is given tell one tap from another; a yes or no, a record or a function does not.
 */
export function once<Args extends readonly unknown[]>(
  work: (isMine: () => boolean, ...args: Args) => Promise<void>,
  otherwise = '操作失败，请稍后重试',
): ((...args: Args) => Promise<void>) & { isBusy(...args: Partial<Args>): boolean } {
  const running = new Map<string, symbol>();
  belongings.push(() => running.clear());

  const start = async (...args: Args): Promise<void> => {
    const name = nameOf(args);
    if (running.has(name)) return;
    const run = Symbol(name);
    running.set(name, run);
    const isMine = sameAccount();
    try {
      paint();
      await work(isMine, ...args);
    } catch (error) {
      if (isMine()) toastError(error, otherwise);
    } finally {
      if (running.get(name) === run) running.delete(name);
      if (isMine()) paint();
    }
  };
  return Object.assign(start, { isBusy: (...args: Partial<Args>) => running.has(nameOf(args)) });
}

function paint(): void {
  render();
  paintLayers();
}

function nameOf(args: readonly unknown[]): string {
  return args.filter((one) => ['string', 'number'].includes(typeof one)).join('|');
}
