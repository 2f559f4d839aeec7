import { sameAccount } from '../../core/server/connection';
import { toast } from '../../shell/frame/toast';
import { errText, isAuthError } from './failures';
import { renderPage } from './layer';
import { refresh } from './overview';
import { state } from './state';

/**
 * Asks the server for something that changes how the member stands. Until it has answered, the same tap
 * does nothing; without a name every tap asks anew. What else has changed (tasks, the day's votes) comes
 * with the overview after it.
 */
export async function ask<T>(
  name: string,
  send: () => Promise<T>,
  take: (reply: T) => void,
): Promise<void> {
  if (name && state.acting.has(name)) return;
  const isMine = sameAccount();
  state.acting.add(name);
  renderPage();
  let trouble: unknown;
  let reply: T | undefined;
  try {
    reply = await send();
  } catch (error) {
    trouble = error;
  }
  // Another account has signed in meanwhile.
  if (!isMine()) return;
  state.acting.delete(name);
  state.answered++;
  if (reply === undefined) toast(errText(trouble));
  else take(reply);
  renderPage();
  if (!isAuthError(trouble)) refresh();
}
