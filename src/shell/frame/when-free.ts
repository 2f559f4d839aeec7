import { attempt } from '../../core/base/attempt';
import { ui } from '../state/ui';
import { isAtSignIn } from '../state/where';
import { isTyping, openCard } from './focus-layer';
import { layers, topLayer } from './layers';

/** Whether something may come by itself: nobody is asked, told or shown anything, plays or writes. */
export function isFree(): boolean {
  const top = topLayer();
  if (top && !top.isScreen) return false;
  // Also beneath another screen a game goes on, and words wait.
  const isBusy = layers.some((layer) => layer.atStake?.()) || openCard() || isTyping();
  return !isBusy && !isSigningIn();
}

/** Also while nobody types, but the form is half filled in or on its way. */
function isSigningIn(): boolean {
  const filled = '#stage input:not(:placeholder-shown):not([type="checkbox"])';
  return isAtSignIn() && (ui.logging || document.querySelector(filled) !== null);
}

/** After one thing the member has a moment before the next comes. */
const AGAIN = 600;

interface Turn {
  show(): unknown;
  isOpen(): boolean | undefined;
}

const waiting: Turn[] = [];
/** What came last may be a screen: it is looked at before another page takes its place. */
let isLookedAt: Turn['isOpen'] = () => false;
let timer = 0;

/**
 * For everything that comes by itself, such as a notice: it waits until it disturbs nobody, and comes in its
 * turn. By then it may be out of date, which `show` asks first. `isOpen` tells of a screen that it opens.
 */
export function whenFree(
  show: Turn['show'],
  after = 0,
  isOpen: Turn['isOpen'] = () => false,
): void {
  setTimeout(() => {
    waiting.push({ show, isOpen });
    if (!timer) next();
  }, after);
}

function next(): void {
  timer = 0;
  // One that fails keeps none of the others back.
  if (isFree() && !isLookedAt()) attempt(takeTurn);
  if (waiting.length) timer = window.setTimeout(next, AGAIN);
}

function takeTurn(): void {
  const turn = waiting.shift();
  if (!turn) return;
  isLookedAt = turn.isOpen;
  turn.show();
}
