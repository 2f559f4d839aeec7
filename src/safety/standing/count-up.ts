const LASTS = 700;

/** Each element counts once at a time. */
const running = new WeakMap<Element, symbol>();

/**
 * Lets a figure run to its new value, fast at first. A newer count on the same element ends the older:
 * otherwise a figure that has been overtaken would have the last word.
 */
export function countUp(
  element: Element,
  from: number,
  to: number,
  show: (value: number) => void,
): void {
  const run = Symbol();
  running.set(element, run);
  if (from === to) {
    show(to);
    return;
  }
  let start = 0;
  const step = (now: number): void => {
    if (running.get(element) !== run || !element.isConnected) return;
    start ||= now;
    const part = Math.min(1, (now - start) / LASTS);
    show(part < 1 ? Math.round(from + (to - from) * (1 - (1 - part) ** 3)) : to);
    if (part < 1) requestAnimationFrame(step);
  };
  show(from);
  requestAnimationFrame(step);
}

/** The number that the digits of an element form, whatever stands between them. */
export function figureOf(element: Element | null): number {
  return Number(element?.textContent?.replace(/\D/g, '') ?? 0);
}
