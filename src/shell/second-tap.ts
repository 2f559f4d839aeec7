import { closest } from '../core/dom';

/**
 * Many people tap everything twice. The second tap was meant for what they saw: it must neither close
 * nor touch what the first has just opened under the finger, nor undo it: where "关注" stood is now the way
 * out of it.
 */
const TWICE_WITHIN = 300;
const SAME_PLACE = 24;

/** The arrow at the head of a page, whatever it is called there. */
const BACK = '[data-act="go-back"], .nav > .icon-btn:first-child';

interface Press {
  at: number;
  x: number;
  y: number;
  surface: HTMLElement | null;
  /** What the control under the finger does; "" without one. */
  act: string;
  /** Whoever taps this twice wants to go two pages back, as with the phone's own key. */
  goesBack: boolean;
}

let first: Press | null = null;
let handAt = 0;
let isStray = false;

/**
 * When the member last touched the page or a key, by the phone's own clock: a slow phone hears of a
 * second tap long after it was made.
 */
export function lastTouchAt(): number {
  return handAt;
}

export function bindSecondTap(): void {
  for (const hand of ['pointerdown', 'keydown']) {
    addEventListener(hand, ({ timeStamp }) => (handAt = timeStamp), true);
  }
  document.addEventListener('pointerdown', onPress, true);
  // Whoever has typed something since does not tap twice.
  document.addEventListener('input', () => (first = null), true);
  // The press gives a field the focus, the click does the rest.
  for (const part of ['mousedown', 'click']) document.addEventListener(part, dropStray, true);
  // Whoever has chosen a file in between has seen what is there now.
  document.addEventListener('change', ({ target }) => {
    if (closest(target, '[type="file"]')) first = null;
  });
}

function onPress({ target, timeStamp, clientX, clientY }: PointerEvent): void {
  const surface = closest(target, '.page, [role="dialog"], #frame > *');
  const act = closest(target, '[data-act]')?.dataset.act ?? '';
  const goesBack = closest(target, BACK) !== null;
  isStray =
    first !== null &&
    (first.surface !== surface || (act !== '' && first.act !== '' && first.act !== act)) &&
    !(first.goesBack && goesBack) &&
    timeStamp - first.at < TWICE_WITHIN &&
    Math.hypot(clientX - first.x, clientY - first.y) < SAME_PLACE;
  first = { at: timeStamp, x: clientX, y: clientY, surface, act, goesBack };
}

function dropStray(event: Event): void {
  if (!isStray) return;
  event.preventDefault();
  event.stopPropagation();
  if (event.type === 'click') isStray = false;
}
