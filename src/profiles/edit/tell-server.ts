import { API } from '../../core/api';
import { sameAccount } from '../../core/server/connection';
import { toastError } from '../../shell/frame/toast';
import { inTurn } from '../in-turn';

let last: Promise<unknown> = Promise.resolve();

/** Tells the server of a choice that stands already. The choice stays when it cannot be told. */
export function tellServer(fields: object, otherwise = ''): void {
  if (!API.isRemote()) return;
  const isMine = sameAccount();
  last = inTurn(last, () => API.profile(fields)).catch((error: unknown) => {
    if (otherwise && isMine()) toastError(error, otherwise);
  });
}
