import type { ActionTable } from '../../core/markup/act';
import { go } from '../../shell/page/navigate';
import { render } from '../../shell/page/render';
import { ui } from '../../shell/state/ui';
import { toggleThanksBgm } from './music';
import { LAST_STEP } from './steps';

export const thanksActions = {
  thanks: { run: () => openThanks() },
  'thanks-next': { run: () => uncoverNext() },
  'thanks-restart': { run: () => startOver() },
  'thanks-music': { run: () => toggleThanksBgm() },
} satisfies ActionTable;

function openThanks(): void {
  ui.thanksStep = 0;
  go('thanks');
}

function startOver(): void {
  ui.thanksStep = 0;
  render();
  letter()?.scrollTo(0, 0);
}

/** The page stays where it is read, then moves on to what has come. */
function uncoverNext(): void {
  if (ui.thanksStep >= LAST_STEP) return;
  const top = letter()?.scrollTop ?? 0;
  ui.thanksStep++;
  render();
  const area = letter();
  if (!area) return;
  area.scrollTop = top;
  requestAnimationFrame(() => requestAnimationFrame(() => easeTo(area, placeOf(area))));
}

function letter(): HTMLElement | null {
  return document.querySelector<HTMLElement>('.thanks-scroll');
}

/** A little of what stands above stays in sight. */
const ABOVE = 10;

function placeOf(area: HTMLElement): number {
  const block = area.querySelector(`[data-thanks-step="${ui.thanksStep}"]`);
  const lowest = area.scrollHeight - area.clientHeight;
  if (!block) return lowest;
  const distance = block.getBoundingClientRect().top - area.getBoundingClientRect().top;
  return Math.min(lowest, Math.max(0, area.scrollTop + distance - ABOVE));
}

const EASE = 420;
const NEAR = 2;

/** Never upwards: who has read on already is taken there at once. */
function easeTo(area: HTMLElement, target: number): void {
  const start = Math.min(area.scrollTop, target);
  const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches;
  if (target - start <= NEAR || isStill) {
    area.scrollTop = target;
    return;
  }
  const began = performance.now();
  let at = area.scrollTop;
  const step = (now: number): void => {
    // A finger has taken over, or the letter begins anew.
    if (area.scrollTop !== at) return;
    const passed = Math.min(1, Math.max(0, now - began) / EASE);
    area.scrollTop = start + (target - start) * (1 - (1 - passed) ** 3);
    at = area.scrollTop;
    if (passed < 1) requestAnimationFrame(step);
  };
  requestAnimationFrame(step);
}

type Table = typeof thanksActions;
declare module '../../core/markup/act' {
  interface ActionRegistry extends Table {}
}
