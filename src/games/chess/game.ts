import type { Habits } from './engine/habits';
import type { Move, Place } from './engine/squares';

export type Side = 'r' | 'b';

/** One ply as it was played: which piece, what it took (or nothing), whether it gave check. */
export interface MoveRecord extends Move {
  p: string;
  c: string;
  chk: boolean;
}

/** A move that is about to be taken back, as the board marks it. */
export interface UndoMark extends Move {
  side: Side;
}

const START = [
  'rnbakabnr',
  '.........',
  '.c.....c.',
  'p.p.p.p.p',
  '.........',
  '.........',
  'P.P.P.P.P',
  '.C.....C.',
  '.........',
  'RNBAKABNR',
].join('');

export const startBoard = (): string[] => [...START].map((sign) => (sign === '.' ? '' : sign));
export const START_KEY = `${START}|r`;

/** The running game, or the last one. The player is red, sits at the bottom and moves first. */
function newGame() {
  return {
    /** 90 letters from the top left, upper case red, empty cells empty. */
    board: startBoard(),
    /** Whose move it is; `d` after a draw. */
    turn: 'r' as Side | 'd',
    moves: [] as MoveRecord[],
    noCapturePlies: 0,
    /** How often each position arose after a ply, and all of them in order, the start first. */
    posCounts: {} as Record<string, number>,
    posHistory: [START_KEY],

    over: false,
    result: '',
    lastResultReason: '',
    resigned: false,
    resultEligible: true,
    /** An end is announced: the last move is still being seen, nothing else may move. */
    pendingFinish: false,

    selected: null as Place | null,
    targets: [] as Place[],
    /** A move that waits for the answer to "this lets her mate you". */
    pendingWarn: null as Move | null,

    bubble: '',
    lastLine: '',
    aiThinking: false,
    /** Her move that was taken back: she looks for another one. */
    aiAvoid: null as Move | null,
    longThinkUsed: 0,
    learnCtx: null as Habits | null,

    undoLeftP: 3,
    undoLeftA: 3,
    /** Whoever asked must move before asking again. */
    undoLockP: false,
    undoLockA: false,
    /** `a` while her request waits for the player's answer. */
    pendingUndo: '' as 'a' | '',
    /** The player's request waits for hers. */
    undoBusy: false,
    undoAgreedAi: 0,
    undoMarks: [] as UndoMark[],
  };
}

export const game = newGame();

export function resetGame(): void {
  Object.assign(game, newGame());
}
