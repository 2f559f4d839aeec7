import { toast } from '../../shell/frame/toast';
import { lookAtTop } from '../shared/cards-in-sight';
import { type Side, sideOf } from './animals';
import { trapOwner } from './board';
import type { Choice } from './choose';
import { applyTurn, game, lastPlayed, resetGame, unselect, won } from './game';
import { askBack, wantsBack } from './her-undo';
import { greeting, onMove, onTrap } from './her-words';
import { keepGame } from './history';
import { layer, render } from './layer';
import { learn, learnEnd, learnPlayerMove } from './learn';
import { DIFFS, diffName } from './levels';
import { allMoves, type Move, moveKey } from './moves';
import { plans } from './plans';
import { endCard } from './screens/cards';
import { music, playSfx } from './sounds';
import { cards, stage } from './stage';
import { prepareToThink, think } from './think';

/** ms in which a capture is seen before she answers it. */
const SEEN = 360;
const OPENINGS = 4;

/** How she began her last games, as long as the page lives. */
let recentOpenings: readonly string[] = [];

export function start(level = stage.level): void {
  plans.drop();
  resetGame();
  Object.assign(stage, { view: 'game', level });
  cards.close();
  game.speech = greeting(level, learn.games);
  music.start();
  prepareToThink();
  render();
  lookAtTop(layer.element);
}

/** Plays a legal move of the side to move. */
export function playMove(move: Move): void {
  const mover = game.board[move.from];
  if (game.winner || !mover) return;
  const isMine = sideOf(mover) === 'r';
  if (isMine) learnPlayerMove(mover, move);
  applyTurn(move);
  comment(move, isMine);
  game.turn = isMine ? 'b' : 'r';
  game.thinking = isMine;

  const end = won();
  if (end) finish(end.winner, end.reason);
  else if (isMine) plans.later(SEEN, answer);
  else if (!allMoves(game.board, 'r').length) {
    finish('b', '你这边已经没有可走的棋，这一局芷歌赢了。');
  }
  render();
}

function comment({ to, jump }: Move, isMine: boolean): void {
  game.speech = onMove(isMine, game.taken, jump);
  playSfx(jump ? 'jump' : game.taken ? 'capture' : 'step');
  const owner = trapOwner(to);
  if (!owner) return;
  game.speech = onTrap(isMine, owner === (isMine ? 'r' : 'b'));
  toast(game.speech);
  plans.later(80, () => playSfx('trap'));
}

function answer(): void {
  if (wantsBack()) askBack();
  else scheduleAi();
}

/** Her turn: she looks at the board for a moment, thinks and moves. */
export function scheduleAi(): void {
  plans.drop();
  game.turn = 'b';
  game.thinking = true;
  plans.later(DIFFS[stage.level].delay, async () => {
    const { board, moveCount, avoidAiKey } = game;
    const known = { recentOpenings, habits: learn.p };
    const question = {
      board,
      side: 'b',
      level: stage.level,
      moveCount,
      avoidAiKey,
      ...known,
    } as const;
    const { signal } = plans;
    const choice = await think(question, signal);
    if (!signal.aborted) playHers(choice);
  });
  render();
}

function playHers(choice: Choice | null): void {
  plans.drop();
  if (!choice) {
    finish('r', '芷歌已经没有可走的棋，你赢下这一局。');
    return;
  }
  const { move, isOpening } = choice;
  if (isOpening) recentOpenings = [...recentOpenings, moveKey(move)].slice(-OPENINGS);
  playMove(move);
}

export function finish(winner: Side, reason: string): void {
  if (game.winner) return;
  plans.drop();
  unselect();
  const isWon = winner === 'r';
  const speech = isWon ? '这一局你赢了，兽穴被你拿下了。' : '这一局我赢了，下次再认真下一盘。';
  Object.assign(game, { winner, speech, thinking: false, undoGuide: null, endedAt: Date.now() });
  learnEnd();
  keepGame({
    r: isWon ? 'win' : 'lose',
    d: diffName(stage.level),
    n: game.moveCount,
    t: game.endedAt,
    sec: Math.round((game.endedAt - game.startedAt) / 1000),
    snap: game.board,
    last: lastPlayed(),
    moves: game.moveLog.slice(-10),
  });
  playSfx(isWon ? 'win' : 'lose');
  cards.open({ draw: () => endCard(stage.level, reason) });
  toast(isWon ? '你赢了这一局斗兽棋' : '芷歌赢了这一局斗兽棋');
}
