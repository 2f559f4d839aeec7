import { byId } from '../../core/markup/dom';

/** ms in which a tap still means what was on the screen before. */
const REST = 450;
const RESTING = 'resting';

let waking = 0;

/**
 * What has just come up takes no touch for a moment. Clicks are guarded by `second-tap.ts`; boards answer
 * touches of their own, and a result comes up while the member still taps on one. The sheets say what rests.
 */
export function rest(): void {
  byId('frame')?.classList.add(RESTING);
  clearTimeout(waking);
  waking = window.setTimeout(() => byId('frame')?.classList.remove(RESTING), REST);
}

/** For whoever asks the browser what stands somewhere: it overlooks what rests. */
export function whileAwake<T>(look: () => T): T {
  const frame = byId('frame');
  const isResting = Boolean(frame?.classList.contains(RESTING));
  frame?.classList.remove(RESTING);
  const seen = look();
  frame?.classList.toggle(RESTING, isResting);
  return seen;
}
