import { byId } from '../../core/dom';
import { type Card, cardPlace } from '../shared/cards';
import { useControl } from './controls';
import { game, type UndoMark } from './game';

/** The question or result over the game. */
export const cards = cardPlace({ useControl, changed: () => useControl('changed') });

/** Asks about moves that may be taken back. They are marked on the board, which stays in sight. */
export function askAboutMoves(card: Card, marks: UndoMark[]): void {
  let raised = 0;
  const gone = (): void => {
    game.undoMarks = [];
    const body = byId('chBody');
    if (body) body.scrollTop -= raised;
  };
  if (!cards.open({ ...card, gone })) return;
  game.undoMarks = marks;
  game.selected = null;
  game.targets = [];
  useControl('changed');
  raised = raiseBoard();
}

/** On low phones the sheet would hide what it speaks of. Returns by how much (px) the board has moved up. */
function raiseBoard(): number {
  const [body, board] = [byId('chBody'), byId('chBoard')];
  const sheet = byId('chModalMask')?.firstElementChild;
  if (!body || !board || !sheet) return 0;
  const hidden = board.getBoundingClientRect().bottom + 10 - sheet.getBoundingClientRect().top;
  const before = body.scrollTop;
  if (hidden > 0) body.scrollTop += hidden;
  return body.scrollTop - before;
}
