import { byId } from '../../core/markup/dom';
import { type Markup, NOTHING } from '../../core/markup/html';
import { createLayer } from '../../shell/frame/layer';
import { syncStatusBar } from '../../shell/frame/system-bars';
import { belongings } from '../../shell/state/belongings';
import { resetState, state } from './state';
import { setWords, wordsIn } from './written';

interface Screen {
  draw(): Markup;
  back(): void;
  enter(left: AbortSignal): void;
}

/** The cards paint the layer that shows them, so it learns of them last. */
let screen: Screen = { draw: () => NOTHING, back() {}, enter() {} };

export function setScreen(given: Screen): void {
  screen = given;
}

export const layer = createLayer({
  id: 'mdLayer',
  label: '关注心理健康',
  draw: () => screen.draw(),
  painted: fillFields,
  enter(left) {
    layer.element?.addEventListener('input', typed, { signal: left });
    screen.enter(left);
  },
  back: () => screen.back(),
  bars: () =>
    state.route === 'scan'
      ? { status: colour('--md-dusk'), darkIcons: false, foot: '#000000' }
      : { status: colour('--md-sky'), darkIcons: true, foot: colour('--bg') },
});

export const { paint } = layer;

belongings.push(resetState);

const TICK = 900;
let ticking = 0;

/** Shows for a moment that something has been done. */
export function popCheck(): void {
  clearTimeout(ticking);
  ticking = window.setTimeout(() => {
    state.isDone = false;
    paint();
  }, TICK);
  state.isDone = true;
  paint();
}

export function scrollArea(): HTMLElement | null {
  return byId('mdScroll');
}

const BELOW_HEAD = 10;

/** A card comes to stand right below the head; without one, the page's top. */
export function scrollToCard(card: Element | null | undefined): void {
  const area = scrollArea();
  if (!area) return;
  const top = card?.getBoundingClientRect().top;
  const head = area.previousElementSibling?.getBoundingClientRect().bottom ?? 0;
  area.scrollTop = top === undefined ? 0 : area.scrollTop + top - head - BELOW_HEAD;
}

/** The page changes as a whole: the phone's bars go with it. */
export function repaintAll(): void {
  paint();
  syncStatusBar();
}

function typed({ target }: Event): void {
  if (!(target instanceof HTMLTextAreaElement) || !target.dataset.words) return;
  setWords(target.dataset.words, target.value);
  fillCounters();
}

function fillFields(): void {
  for (const field of layer.element?.querySelectorAll('textarea') ?? []) {
    const written = wordsIn(field.dataset.words ?? '') ?? field.defaultValue;
    if (field.value !== written) field.value = written;
  }
  fillCounters();
}

/** They follow each key by themselves: painting a long page that often would make slow phones stutter. */
function fillCounters(): void {
  for (const counter of layer.element?.querySelectorAll<HTMLElement>('[data-counts]') ?? []) {
    const { counts = '', most } = counter.dataset;
    const count = `${wordsIn(counts)?.length ?? 0} / ${most}`;
    if (counter.textContent !== count) counter.textContent = count;
  }
}

/** A colour of the style sheets, in the present theme. */
function colour(token: string): string {
  return getComputedStyle(document.body).getPropertyValue(token).trim();
}
