import { byId } from '../../core/markup/dom';
import type { Card } from '../shared/cards';
import type { Step } from './board';
import { game, wayBack } from './game';
import { render } from './layer';
import { cards } from './stage';

/** With an answered question goes the way back that stood on the board, also if an undo has left it there. */
export function hideGuide(): void {
  game.undoGuide = null;
}

/** Asks about taking back a move. The board stays in sight and shows where its piece would go. */
export function openAsk(
  card: Omit<Card, 'isDocked' | 'gone'>,
  move: Step | null,
  speech: string,
): void {
  if (!cards.open({ ...card, isDocked: true, gone: hideGuide })) return;
  game.undoGuide = move && wayBack(move);
  game.speech = speech;
  render();
  byId('jgAskDock')?.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
}
