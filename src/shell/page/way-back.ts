import { attempt } from '../../core/base/attempt';

/**
 * A page that is asked before it is left takes one entry of the browser's history, so that a back swipe
 * lands on its own question before anything is gone.
 */
let isGuarded = false;

export function guardHistory(): void {
  if (isGuarded) return;
  attempt(() => {
    history.pushState({ qnlZhiri: 1 }, '');
    isGuarded = true;
  });
}

/** A swipe has used the entry up. */
export function forgetHistoryGuard(): void {
  isGuarded = false;
}

/** Called by the page right before it is left for good. */
export function releaseHistory(): void {
  if (!isGuarded) return;
  isGuarded = false;
  attempt(() => history.back());
}
