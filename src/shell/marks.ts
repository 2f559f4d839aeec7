import { closest } from '../core/dom';

/** Controls of a layer's own: what a tap on an element with the attribute does, given its value. */
export type Taps = Readonly<
  Record<`data-${string}`, (value: string, control: HTMLElement) => unknown>
>;

/** Runs the first control of the table that lies at or above what was tapped. */
export function tapMarked(event: Event, taps: Taps): void {
  for (const [mark, run] of Object.entries(taps)) {
    const control = closest(event.target, `[${mark}]`);
    if (!control) continue;
    event.preventDefault();
    run(control.getAttribute(mark) ?? '', control);
    return;
  }
}
