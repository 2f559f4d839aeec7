import type { Markup } from '../core/markup/html';
import type { Taps } from '../shell/frame/layer';
import type { Bars } from '../shell/state/pages';
import type { PaneName } from './services';

/** One screen of the season's overlay. */
export interface Pane {
  /** Draws it from its records. It changes nothing. */
  draw(): Markup;
  /** It has come up. Whatever it starts ends with the signal: another pane, or the overlay has closed. */
  enter?(left: AbortSignal): void;
  /** Answers the back key; false: the overlay closes. */
  back?(): boolean;
  /** What the member would lose if it closed now. */
  atStake?(): string;
  bars?(): Bars;
  /** Its controls. Those with `data-sv-close` close the overlay on every pane. */
  taps?: Taps;
}

export type PaneId = PaneName | 'ask';
