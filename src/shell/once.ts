import { API } from '../core/api';
import { belongings } from './leave-account';
import { render } from './render';
import { toastError } from './toast';

type Words = readonly (string | number | null | undefined)[];

/**
 * An action that waits for the server. Until it has ended, the same tap does nothing; a failure is said,
 * unless another account has signed in meanwhile. The screen is painted at its end, and buttons ask
 * `isBusy`:
 *
 *   const claim = once(async (isMine, mailId: string) => {
 *     const reply = await API.req(…);
 *     if (isMine()) keep(reply);
 *   }, '领取失败');
 *
 *   html`<button ${attr('disabled', claim.isBusy(mail.id))} …>`
 */
export function once<Args extends Words>(
  work: (isMine: () => boolean, ...args: Args) => Promise<void>,
  otherwise = '操作失败，请稍后重试',
  /** Brings the screen in line; the page when not given. */
  paint = render,
): ((...args: Args) => Promise<void>) & { isBusy(...args: Args): boolean } {
  const running = new Map<string, symbol>();
  belongings.push(() => running.clear());

  const start = async (...args: Args): Promise<void> => {
    const name = args.join('|');
    if (running.has(name)) return;
    const run = Symbol(name);
    running.set(name, run);
    const { token } = API;
    const isMine = (): boolean => API.token === token;
    try {
      await work(isMine, ...args);
    } catch (error) {
      if (isMine()) toastError(error, otherwise);
    } finally {
      if (running.get(name) === run) running.delete(name);
      if (isMine()) paint();
    }
  };
  return Object.assign(start, { isBusy: (...args: Args) => running.has(args.join('|')) });
}
