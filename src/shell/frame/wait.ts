import { byId, elementOf } from '../../core/markup/dom';
import { html } from '../../core/markup/html';
import type { OpenLayer } from './layers';
import { putOnTop, takeAway } from './on-top';

/** A tap whose screen has to be fetched first. It shows only when that takes a while. */
let current: OpenLayer | null = null;

export function showWait(): object {
  stopWaiting();
  const element = elementOf(
    html`<div class="veil" role="status" aria-label="正在加载"><span class="spin"></span></div>`,
  );
  // The veil stands before the page, whose own ring then hides.
  byId('frame')?.prepend(element);
  // A touch on it, like the back key, means that the member no longer wants to wait.
  element.addEventListener('click', stopWaiting);
  const wait = { element, back: stopWaiting, close: stopWaiting, leavesKeyboard: true } as const;
  current = wait;
  putOnTop(wait);
  return wait;
}

/** Whether it was still being waited for. */
export function hideWait(wait: object): boolean {
  if (current !== wait) return false;
  stopWaiting();
  return true;
}

export function stopWaiting(): void {
  const wait = current;
  if (!wait) return;
  current = null;
  wait.element.remove();
  takeAway(wait);
}
