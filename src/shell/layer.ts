import { attempt } from '../core/attempt';
import { byId, closest, elementOf } from '../core/dom';
import { attr, html, type Markup } from '../core/html';
import { paint } from '../core/paint';
import { cardsWithin, enterLayer } from './focus-layer';
import { type OpenLayer, putOnTop, takeAway } from './layers';
import { closeOverlay } from './overlay';
import type { Bars } from './pages';
import { syncStatusBar } from './system-bars';
import { renderTabbar } from './tabbar';

export interface LayerOptions {
  /** Of the element; its class is the same in the sheet's way of writing ("gmLayer", "gm-layer"). */
  id: string;
  /** What a screen reader calls it. */
  label: string;
  /**
   * The whole layer as it is now. It changes nothing. A card over its page that is `aria-modal` is entered
   * and left by itself, for those who have the screen read out.
   */
  draw(): Markup;
  /** It stands as its records say. What the markup leaves alone, such as typed words, is put in here. */
  painted?(): void;
  /** It has opened. Whatever this starts (timers, listeners, sounds, workers) ends with the signal. */
  enter?(left: AbortSignal): void;
  /** Answers the back key. Without it the key closes the layer. */
  back?(): void;
  bars?(): Bars;
  /** It lies over the shell's dialogs too (its sheet says how high), and answers the back key before them. */
  coversDialogs?: true;
}

/** What a tap on each control does, by the attribute that marks it (it is given its value), id or class. */
export type Taps = Readonly<
  Record<`${'data-' | '#' | '.'}${string}`, (value: string, control: HTMLElement) => unknown>
>;

/** A screen that covers the whole app and paints itself: a game, the season, an activity. */
export interface Layer {
  /** Also when it is open already. */
  open(): void;
  close(): void;
  isOpen(): boolean;
  /**
   * Controls of the layer's own. Modules that need the layer themselves add theirs when they load; those
   * made with `act` work in layers too.
   */
  addTaps(table: Taps): void;
  /** Brings it in line with its records; only what differs is written. Does nothing while it is closed. */
  paint(): void;
  /** Null before the first opening. */
  readonly element: HTMLElement | null;
  /** Ends when the layer closes. Ended already while it is closed. */
  readonly left: AbortSignal;
}

export function createLayer(options: LayerOptions): Layer {
  let element: HTMLElement | null = null;
  let life = new AbortController();
  let leaveFocus = (): void => {};
  let attendCards = (): void => {};
  life.abort();
  const taps = {};

  const isOpen = (): boolean => !life.signal.aborted;
  const draw = (): void => {
    if (!element || !isOpen()) return;
    paint(element, options.draw());
    options.painted?.();
    attendCards();
  };
  const close = (): void => {
    if (!element || !isOpen()) return;
    life.abort();
    attendCards = () => {};
    takeAway(entry);
    element.classList.remove('on');
    element.hidden = true;
    leaveFocus();
    showBars();
  };
  const build = (): HTMLElement => {
    const made = elementOf(
      html`<div id="${options.id}" class="layer ${sheetName(options.id)}" role="dialog" ${attr('aria-label', options.label)}></div>`,
    );
    made.addEventListener('click', (event) => tapped(event, taps));
    byId('frame')?.append(made);
    return made;
  };
  const open = (): void => {
    element ??= build();
    if (isOpen()) {
      putOnTop(entry);
      draw();
      return;
    }
    // A menu or question of the page beneath has nothing to say here.
    closeOverlay();
    life = new AbortController();
    element.hidden = false;
    putOnTop(entry);
    draw();
    element.classList.add('on');
    leaveFocus = enterLayer(element);
    attendCards = cardsWithin(element);
    attendCards();
    showBars();
    options.enter?.(life.signal);
  };
  const entry: OpenLayer = {
    back: () => (options.back ? options.back() : close()),
    close,
    paint: draw,
    ...(options.bars ? { bars: options.bars } : {}),
    ...(options.coversDialogs ? { coversDialogs: true } : {}),
  };

  return {
    open,
    close,
    isOpen,
    addTaps: (table) => void Object.assign(taps, table),
    paint: draw,
    get element() {
      return element;
    },
    get left() {
      return life.signal;
    },
  };
}

/** Runs the first control of the table that lies at or above what was tapped. */
function tapped(event: Event, taps: Taps): void {
  for (const [mark, run] of Object.entries(taps)) {
    const control = closest(event.target, mark.startsWith('data-') ? `[${mark}]` : mark);
    if (!control) continue;
    event.preventDefault();
    run(control.getAttribute(mark) ?? '', control);
    return;
  }
}

function showBars(): void {
  attempt(renderTabbar);
  attempt(syncStatusBar);
}

/** "gmLayer" is "gm-layer" in the sheets. */
function sheetName(id: string): string {
  return id.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`);
}
