import type { ActionName } from '../core/act';

/**
 * Turns a ring in the action's button until the request has ended. The button itself stays alive, and is
 * looked up each time, since the page may have been painted anew meanwhile.
 */
export async function showWaiting<T>(action: ActionName, request: Promise<T>): Promise<T> {
  setWaiting(action, true);
  try {
    return await request;
  } finally {
    setWaiting(action, false);
  }
}

function setWaiting(action: ActionName, isWaiting: boolean): void {
  const button = document.querySelector(`#stage [data-act="${action}"]`);
  button?.setAttribute('aria-busy', String(isWaiting));
}
