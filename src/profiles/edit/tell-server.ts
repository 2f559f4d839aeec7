import { API } from '../../core/api';
import { toastError } from '../../shell/toast';

let last: Promise<void> = Promise.resolve();

/**
 * Tells the server of a choice that stands already, one after another: of two quick taps the later one has
 * to win. The choice stays when it cannot be told.
 */
export function tellServer(fields: object, otherwise = ''): void {
  if (!API.isRemote()) return;
  const { token } = API;
  last = last.then(async () => {
    if (API.token !== token) return;
    try {
      await API.profile(fields);
    } catch (error) {
      if (otherwise && API.token === token) toastError(error, otherwise);
    }
  });
}
