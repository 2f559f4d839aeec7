import { evaluate, material } from './engine/evaluate';
import type { Habits } from './engine/habits';
import { BLACK, RED } from './engine/pieces';
import { moveToUci } from './engine/uci';
import { game, type MoveRecord, resetGame, type Side } from './game';
import { ensureBoardState } from './integrity';
import { chosen, type Difficulty } from './levels';
import { bookMove } from './opening-book';
import { undoChance } from './player-undo';
import * as rules from './rules';
import { chooseAiMoveAsync, uciToLegal } from './server-engine';
import { removePair } from './take-back';
import { chooseAiMoveSync, searchInfo, setSearchBudget } from './thinking';
import { checkLoopRounds, checkStreak, rebuildPositionCounts } from './verdicts';

const change = (fields: Partial<typeof game>): void => {
  Object.assign(game, fields);
};

/** For checks of a built app: the rules and her thinking, on a board that the check sets up. */
export const hooks = {
  reset: resetGame,
  at: rules.at,
  pseudo: rules.pseudo,
  legalFor: rules.legalFor,
  allLegal: rules.allLegal,
  inCheck: rules.inCheck,
  apply: (move: Parameters<typeof rules.applyRaw>[0]) => rules.applyRaw(move),
  undoApply: rules.undoRaw,
  material: () => material(rules.position()),
  evaluate: (side: Side) => evaluate(rules.position(), side === 'b' ? BLACK : RED),
  side: () => game.turn,
  setSide: (turn: Side) => change({ turn }),
  setDifficulty: (difficulty: Difficulty) => {
    chosen.difficulty = difficulty;
  },
  setBoard: (board: readonly string[]) => change({ board: [...board] }),
  setMoves: (moves: readonly MoveRecord[]) => change({ moves: moves.map((ply) => ({ ...ply })) }),
  setLearn: (learnCtx: Habits | null) => change({ learnCtx }),

  aiMove: () => chooseAiMoveSync(),
  aiMoveAsync: chooseAiMoveAsync,
  bookMove,
  setSearchBudget,
  searchInfo: () => ({ ...searchInfo }),
  moveToUci,
  uciToLegal,

  removePair,
  undoChance,
  rebuildPositions: rebuildPositionCounts,
  posCounts: () => ({ ...game.posCounts }),
  posHistory: () => [...game.posHistory],
  checkLoopRounds: (side: Side) => checkLoopRounds(side),
  checkStreak,
  sane: ensureBoardState,
  state: () => ({
    board: [...game.board],
    turn: game.turn,
    over: game.over,
    result: game.result,
    moves: game.moves.map((ply) => ({ ...ply })),
  }),
};
