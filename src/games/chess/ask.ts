import type { Card } from '../shared/cards';
import { cards } from './cards';
import { game, type UndoMark } from './game';
import { render } from './layer';

/** Asks about moves that may be taken back, which are marked on the board meanwhile. */
export function askAboutMoves(card: Card, marks: UndoMark[]): void {
  const gone = (): void => {
    game.undoMarks = [];
  };
  if (!cards.open({ ...card, gone })) return;
  game.undoMarks = marks;
  game.selected = null;
  game.targets = [];
  render();
}
