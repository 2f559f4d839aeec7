import { type Card, cardPlace } from '../shared/cards';
import { useControl } from './controls';
import { game, type UndoMark } from './game';

/** The question or result over the game. */
export const cards = cardPlace({ useControl, changed: () => useControl('changed') });

/** Asks about moves that may be taken back, which are marked on the board meanwhile. */
export function askAboutMoves(card: Card, marks: UndoMark[]): void {
  const gone = (): void => {
    game.undoMarks = [];
  };
  if (!cards.open({ ...card, gone })) return;
  game.undoMarks = marks;
  game.selected = null;
  game.targets = [];
  useControl('changed');
}
