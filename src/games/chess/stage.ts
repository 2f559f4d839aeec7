import type { Markup } from '../../core/html';
import type { ChessRecord } from './history';

/** One question or card over the screen. */
export interface Dialog {
  draw(): Markup;
  /** It sits at the foot and leaves the board in sight. */
  sheet?: true;
  /** The control that counts as used when it is closed without an answer. */
  otherwise?: string;
}

/** Which screen of the game is up, and what lies over it. */
export const stage = {
  view: 'pick' as 'pick' | 'game' | 'list' | 'detail',
  dialog: null as Dialog | null,
  /** The finished game that is looked at. */
  record: null as ChessRecord | null,
};
