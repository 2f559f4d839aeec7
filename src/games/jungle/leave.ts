import { game } from './game';
import { layer, render } from './layer';
import { plans } from './plans';
import { music } from './sounds';
import { cards, stage } from './stage';

let onClose: (() => void) | undefined;

/** Opens the choice of levels. `closed` is told once, when the member leaves the game. */
export function enter(closed?: () => void): void {
  onClose = closed;
  layer.open();
  showPick();
}

/** Whatever was played is given up. */
export function showPick(): void {
  giveUp();
  render();
}

/** The layer is closing: nothing of the game may go on, and nobody is asked any more. */
export function giveUp(): void {
  plans.drop();
  music.stop();
  game.aiUndoAsk = false;
  stage.view = 'pick';
  cards.close();
}

export function close(): void {
  layer.close();
  const closed = onClose;
  onClose = undefined;
  closed?.();
}
