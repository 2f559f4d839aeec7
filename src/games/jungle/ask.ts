import { byId } from '../../core/markup/dom';
import type { Card } from '../shared/cards';
import type { Step } from './board';
import { game, wayBack } from './game';
import { render } from './layer';
import { cards } from './stage';

/** Asks about taking back a move. The board stays in sight and shows where its piece would go. */
export function openAsk(
  card: Omit<Card, 'isDocked' | 'gone'>,
  move: Step | null,
  speech: string,
): void {
  const gone = (): void => {
    game.undoGuide = null;
  };
  if (!cards.open({ ...card, isDocked: true, gone })) return;
  game.undoGuide = move && wayBack(move);
  game.speech = speech;
  render();
  byId('jgAskDock')?.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
}
