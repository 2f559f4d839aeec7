import type { ActionName } from '../../../core/markup/act';
import { elementOf } from '../../../core/markup/dom';
import { attr, html } from '../../../core/markup/html';

const POPS = 460;
const FLIES = 760;
/** By then the page shows the new count. */
const PAINTED = 80;

/** The button springs, and the number rises from it. */
export function celebrate(action: ActionName, id: string, amount: number): void {
  setTimeout(() => {
    const buttons = document.querySelectorAll<HTMLElement>(`[data-act="${action}"]`);
    const button = [...buttons].find((one) => one.dataset.id === id);
    flowerPop(button);
    flowerFly(button, `❀ +${amount}`);
  }, PAINTED);
}

function flowerPop(node: HTMLElement | undefined): void {
  if (!node) return;
  node.classList.remove('flower-pop');
  // Only a layout in between lets the movement begin anew.
  void node.offsetWidth;
  node.classList.add('flower-pop');
  setTimeout(() => node.classList.remove('flower-pop'), POPS);
}

function flowerFly(node: HTMLElement | undefined, words = '❀ +1'): void {
  if (!node) return;
  const { left, top, width } = node.getBoundingClientRect();
  const place = `left: ${left + width / 2 - 18}px; top: ${top - 2}px`;
  const label = elementOf(
    html`<span class="flower-fly" aria-hidden="true"${attr('style', place)}>${words}</span>`,
  );
  document.body.append(label);
  setTimeout(() => label.remove(), FLIES);
}
