import { stage } from '../hub/stage';
import { gamePlans } from '../shared/plans';
import { boardOf, type Point, type Stone } from './engine/board';
import type { Habits } from './engine/leanings';
import type { GomokuRecord } from './history';
import type { LevelKey } from './levels';
import { FIRST_WORDS } from './words';

/** One game against her, from its first stone on. */
interface Game {
  moves: Stone[];
  /** Whose move it is: the member's (p) or hers (a). */
  turn: 'p' | 'a';
  over: boolean;
  /** How it ended. */
  record: GomokuRecord | null;
  /** Her current line. */
  bubble: string;
  learnCtx: Habits | null;

  /** Requests to take a move back that are left to the member and to her. */
  undoLeftP: number;
  undoLeftA: number;
  /** Whoever has asked must place a stone before asking again. */
  undoLockP: boolean;
  undoLockA: boolean;
  /** How many of her requests the member has granted. */
  undoAgreedAi: number;
  /** She waits for the member's answer. */
  pendingUndo: boolean;
  /** The member waits for hers. */
  undoBusy: boolean;
  /** The two stones that are spoken of. */
  undoMarks: readonly Stone[];
  /** Her stone that was taken back last. */
  avoidPoint: Point | null;

  drawAsked: boolean;
  /** The game is among those of the day that pay. */
  pays: boolean;
  claimedThisGame: boolean;
}

export const newGame = (): Game => ({
  moves: [],
  turn: 'p',
  over: false,
  record: null,
  bubble: FIRST_WORDS,
  learnCtx: null,
  undoLeftP: 3,
  undoLeftA: 3,
  undoLockP: false,
  undoLockA: false,
  undoAgreedAi: 0,
  pendingUndo: false,
  undoBusy: false,
  undoMarks: [],
  avoidPoint: null,
  drawAsked: false,
  pays: false,
  claimedThisGame: false,
});

export const gomokuState = {
  ...newGame(),
  difficulty: 'normal' as LevelKey,
  strength: 0,
  /** The finished game that is looked at: its place in the history. */
  replayed: 0,
};

export const isPlaying = (): boolean => stage.view === 'game' && !gomokuState.over;

/** What the game still waits for. */
export const plans = gamePlans();

export const liveBoard = () => boardOf(gomokuState.moves);
