import { byId, closest, elementOf } from '../../core/markup/dom';
import { attr, html, type Markup, NOTHING } from '../../core/markup/html';
import { paint, paintAnew } from '../../core/markup/paint';
import { belongings } from '../state/belongings';
import { cardsWithin } from './focus-layer';
import { layers, type OpenLayer } from './layers';
import { putOnTop, takeAway } from './on-top';
import { takePlace } from './overlay';

export interface LayerOptions extends Pick<OpenLayer, 'bars' | 'atStake' | 'giveWay'> {
  /** Of the element; its class is the same in the sheet's way of writing ("gmLayer", "gm-layer"). */
  id: string;
  /** What a screen reader calls it. */
  label: string;
  /**
   * The whole layer as it is now. It changes nothing. A card over its page that is `aria-modal` is entered
   * and left by itself, for those who have the screen read out, and scrolls if the screen is too low for it.
   */
  draw(): Markup;
  /** It stands as its records say. What the markup leaves alone, such as typed words, is put in here. */
  painted?(): void;
  /** It has opened. Whatever this starts (timers, listeners, sounds, workers) ends with the signal. */
  enter?(left: AbortSignal): void;
  /** Answers the back key. Without it the key closes the layer. */
  back?(): void;
}

/** What marks a control: an attribute, or its id. */
type Mark = `${'data-' | '#'}${string}`;
type Tap = (value: string, control: HTMLElement) => unknown;

/**
 * What a tap on each control does, by its mark or class. It is given the value of the attribute, unless each
 * value has an entry of its own.
 */
export type Taps = Readonly<
  Record<Mark | `.${string}`, Tap | Readonly<Record<string, () => unknown>>>
>;

type ValueFor<Entry> = Entry extends Tap
  ? [value?: string | number]
  : [value: keyof Entry & string];

/**
 * How the markup of a layer makes an element a control: `use('data-tv-like', id)`. What its table does not
 * have does not compile.
 */
export function marksOf<Table extends Taps>() {
  return <Name extends keyof Table & Mark>(
    name: Name,
    ...[value]: ValueFor<Table[Name]>
  ): Markup => (name.startsWith('#') ? attr('id', name.slice(1)) : attr(name, value ?? true));
}

/** A screen that covers the whole app and paints itself: a game, the season, an activity. */
export interface Layer {
  /** Brings it to the top when it is open already. */
  open(): void;
  close(): void;
  isOpen(): boolean;
  /**
   * Controls of the layer's own. Modules that need the layer themselves add theirs when they load; those
   * made with `act` work in layers too. Returns the table, from which `marksOf` knows the names.
   */
  addTaps<Table extends Taps>(table: Table): Table;
  /** Brings it in line with its records; only what differs is written. Does nothing while it is closed. */
  paint(): void;
  /** Null before the first opening. */
  readonly element: HTMLElement | null;
  /** Ends when the layer closes. Ended already while it is closed. */
  readonly left: AbortSignal;
}

export function createLayer(options: LayerOptions): Layer {
  let entry: OpenLayer | null = null;
  let life = new AbortController();
  let attendCards = (): void => {};
  life.abort();
  const taps = {};

  const isOpen = (): boolean => !life.signal.aborted;
  const draw = (): void => {
    if (!entry || !isOpen()) return;
    paint(entry.element, options.draw());
    options.painted?.();
    attendCards();
  };
  const close = (): void => {
    if (!entry || !isOpen()) return;
    life.abort();
    attendCards = () => {};
    entry.element.classList.remove('on');
    entry.element.hidden = true;
    takeAway(entry);
  };
  const build = (): OpenLayer => {
    const element = elementOf(
      html`<div id="${options.id}" class="layer ${sheetName(options.id)}" role="dialog" ${attr('aria-label', options.label)}></div>`,
    );
    element.addEventListener('click', (event) => tapped(event, taps));
    byId('frame')?.append(element);
    const back = options.back ?? close;
    return { ...options, element, isScreen: true, back, close, paint: draw };
  };
  const open = (): void => {
    entry ??= build();
    if (isOpen()) {
      raise(entry);
      draw();
      return;
    }
    // A menu or question of the page beneath has nothing to say here.
    takePlace();
    const { element } = entry;
    life = new AbortController();
    element.hidden = false;
    draw();
    element.classList.add('on');
    putOnTop(entry);
    attendCards = cardsWithin(element);
    attendCards();
    options.enter?.(life.signal);
  };

  // What lies hidden on the page must not wait there for the next account.
  belongings.push(() => entry && paintAnew(entry.element, NOTHING));

  return {
    open,
    close,
    isOpen,
    addTaps(table) {
      Object.assign(taps, table);
      return table;
    },
    paint: draw,
    get element() {
      return entry?.element ?? null;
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
    const value = control.getAttribute(mark) ?? '';
    if (typeof run === 'function') run(value, control);
    else run[value]?.();
    return;
  }
}

/** Over all other screens. What is asked over this one stays there. */
function raise(layer: OpenLayer): void {
  if (layers.findLast((one) => one.isScreen) === layer) return;
  takePlace();
  putOnTop(layer);
}

/** "gmLayer" is "gm-layer" in the sheets. */
function sheetName(id: string): string {
  return id.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`);
}
