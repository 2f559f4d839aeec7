import { type Piece, type Side, sideOf } from './animals';
import {
  applyMove,
  type Board,
  type Step,
  setupBoard,
  sideHasPiece,
  sideOnEnemyDen,
} from './board';
import { type Move, moveKey } from './moves';

/** One ply as it was played. */
export interface Played extends Step {
  side: Side;
  p: Piece;
  cap: boolean;
  jump: boolean;
}

/** Where a game stood before a move of the member. */
interface Snapshot {
  board: Board;
  lastMove: Step | null;
  moveCount: number;
  moveLog: readonly Played[];
}

const LOG = 80;
const SNAPSHOTS = 60;
export const UNDOS = 3;

/** The running game, or the last one. */
function newGame() {
  return {
    board: setupBoard(),
    turn: 'r' as Side,
    /** '' while the game goes on. */
    winner: '' as Side | '',
    /** Her move is on its way. */
    thinking: false,
    lastMove: null as Step | null,
    /** What that move took. */
    taken: '' as Piece | '',
    moveCount: 0,
    moveLog: [] as readonly Played[],

    /** The cell of the piece that the member has picked, and where it can go. */
    selected: -1,
    targets: [] as readonly Move[],

    undoLeft: UNDOS,
    undoStack: [] as Snapshot[],
    /** Whoever has asked in this turn may not ask again. */
    undoThisTurn: false,
    aiUndoLeft: UNDOS,
    aiUndoThisTurn: false,
    /** She waits for the member's answer. */
    aiUndoAsk: false,
    /** A move is being taken back before the member's eyes, and these pieces come back with it. */
    undoing: false,
    returned: [] as readonly Piece[],
    /** The way back of a piece, as the board shows it. */
    undoGuide: null as Step | null,
    /** Her move that was taken back: she looks for another one. */
    avoidAiKey: '',

    speech: '',
    /** ms */
    startedAt: 0,
    endedAt: 0,
  };
}

export type Game = ReturnType<typeof newGame>;

export const game: Game = newGame();

export function resetGame(): void {
  Object.assign(game, newGame(), { startedAt: Date.now() });
}

/** Puts a move on the board. Whose turn it is then, the caller says. */
export function applyTurn({ from, to, cap, jump }: Move): void {
  const p = game.board[from];
  if (!p) return;
  const side = sideOf(p);
  game.taken = game.board[to] ?? '';
  game.undoGuide = null;
  if (side === 'r') {
    game.undoThisTurn = false;
    game.aiUndoThisTurn = false;
    const { board, lastMove, moveCount, moveLog } = game;
    game.undoStack = [...game.undoStack, { board, lastMove, moveCount, moveLog }].slice(-SNAPSHOTS);
  } else {
    game.avoidAiKey = '';
  }
  game.board = applyMove(game.board, { from, to });
  game.lastMove = { from, to };
  game.moveCount += 1;
  game.moveLog = [...game.moveLog, { side, p, from, to, cap, jump }].slice(-LOG);
  unselect();
}

export function unselect(): void {
  game.selected = -1;
  game.targets = [];
}

/** Goes back to before the member's last move. */
export function takeBack(): void {
  const snapshot = game.undoStack.at(-1);
  if (!snapshot) return;
  const last = game.moveLog.at(-1);
  if (last?.side === 'b') game.avoidAiKey = moveKey(last);
  game.undoStack = game.undoStack.slice(0, -1);
  game.taken = '';
  Object.assign(game, snapshot);
  unselect();
}

/** The side that a move has just made the winner, and how; null if the game goes on. */
export function won(): { winner: Side; reason: string } | null {
  const { board } = game;
  if (sideOnEnemyDen(board, 'r')) {
    return { winner: 'r', reason: '你进入芷歌的兽穴，赢下这一局。' };
  }
  if (sideOnEnemyDen(board, 'b')) {
    return { winner: 'b', reason: '芷歌进入你的兽穴，这一局她赢了。' };
  }
  if (!sideHasPiece(board, 'r')) {
    return { winner: 'b', reason: '你的棋子已经被吃光，这一局芷歌赢了。' };
  }
  if (!sideHasPiece(board, 'b')) {
    return { winner: 'r', reason: '芷歌的棋子已经被吃光，你赢下这一局。' };
  }
  return null;
}

/** The way on which a piece comes back when its move is taken back. */
export const wayBack = ({ from, to }: Step): Step => ({ from: to, to: from });

/** The last move with the piece that made it. */
export const lastPlayed = () =>
  game.lastMove && { ...game.lastMove, p: game.board[game.lastMove.to] ?? '' };
