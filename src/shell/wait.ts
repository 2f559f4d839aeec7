import { byId, elementOf } from '../core/dom';
import { html } from '../core/html';

/** A tap whose screen has to be fetched first. It shows only when that takes a while. */
let current: { veil: HTMLElement } | null = null;

export function showWait(): object {
  if (current) hideWait(current);
  const veil = elementOf(
    html`<div class="veil" role="status" aria-label="正在加载"><span class="spin"></span></div>`,
  );
  // Before the page, whose own ring then hides.
  byId('frame')?.prepend(veil);
  const wait = { veil };
  // A touch on it means that the member no longer wants to wait.
  veil.addEventListener('click', () => hideWait(wait));
  current = wait;
  return wait;
}

/** Whether it was still being waited for. */
export function hideWait(wait: object): boolean {
  if (current !== wait) return false;
  current.veil.remove();
  current = null;
  return true;
}

/** The back key, like a touch, means that the member no longer wants to wait. */
export function stopWaiting(): boolean {
  return current !== null && hideWait(current);
}
