import { attempt } from '../../core/base/attempt';
import { byId } from '../../core/markup/dom';
import { GameLearn } from '../shared/learn/game-learn';
import { bindTouch } from './board-touch';
import { fitBoard, stopEffects } from './board-view';
import { cards } from './cards';
import { stopTimer } from './clock';
import { cancelFinishSoon } from './finish';
import { game, resetGame } from './game';
import { startTurnWatch, stopTurnWatch } from './her-turn';
import { render, show } from './layer';
import { choose, type Difficulty, diffLabel } from './levels';
import { music } from './music';
import { engine, stopThinking } from './thinking';
import { chessTrace, clearTrace } from './trace';

const FIRST_WORDS = '你执红先行。先手可以先出中炮，也可以先上马。';

export function pick(difficulty: Difficulty): void {
  choose(difficulty);
  start();
}

/** A new game at the chosen level. Nothing of the one before can reach it any more. */
export function start(): void {
  cards.close();
  stopGame();
  resetGame();
  clearTrace();
  chessTrace('new-game', { level: diffLabel() });
  game.bubble = attempt(() => GameLearn.hint('chess')) || FIRST_WORDS;
  game.learnCtx = attempt(() => GameLearn.snapshot('chess')) ?? null;
  show('game');
  music.start();
  const canvas = byId('chBoard', HTMLCanvasElement);
  if (canvas) {
    fitBoard(canvas);
    bindTouch(canvas);
  }
  render();
  startTurnWatch();
  engine.prepare();
}

/** Nothing of the running game moves any more; its board stays as it is. */
function stopGame(): void {
  stopThinking();
  cancelFinishSoon();
  stopTimer('undoTimer');
  stopEffects();
}

/** The player has left, by whatever way. */
export function left(): void {
  cards.close();
  stopGame();
  engine.dismiss();
  stopTurnWatch();
  music.stop();
}
