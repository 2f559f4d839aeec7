/*
 * Keeps the latest finished games of a member and reads them back field by field, so that a record
 * with missing or odd values still gets a usable form.
 */
import { isRecord, listOf, number, text } from '../../core/base/read';
import { Store } from '../../core/document/store';
import type { Result } from '../shared/daily-coins';
import { gameHistory } from '../shared/history';
import type { Stone } from './engine/board';
import { inside, type Point } from './engine/point';

/** A finished game. */
export interface GomokuRecord {
  r: Result;
  t: number;
  /** How many stones lay on the board. */
  n: number;
  /** The level's name. */
  d: string;
  /**
   * Empty when the game ended on the board.
   */
  by: 'resign' | 'draw' | '';
  reason: string;
  /** Older records have no stones. */
  mv?: Stone[];
  /** The winning five. */
  line: Point[];
}

export const { all: gomokuHistory, keep: keepGame } = gameHistory({
  // Each uid has a list of its own; without one the guest's is used.
  key: () => `qnl.gomoku.v2.${Store.get().me.uid || 'guest'}`,
  kept: 12,
  read: readGame,
});

function readGame(value: unknown): GomokuRecord | null {
  if (!isRecord(value)) return null;
  const { r, by, mv } = value;
  // An unknown result reads as a draw, and `mv` is left out altogether when it was no list.
  return {
    r: r === 'win' || r === 'lose' ? r : 'draw',
    t: number(value.t),
    n: number(value.n),
    d: text(value.d),
    by: by === 'resign' || by === 'draw' ? by : '',
    reason: text(value.reason),
    ...(Array.isArray(mv) && { mv: listOf(mv, readStone) }),
    line: listOf(value.line, readPoint),
  };
}

function readPoint(value: unknown): Point | null {
  if (!isRecord(value)) return null;
  // The fallback of -1 lies off the board, so a point without a coordinate gives null instead of
  // landing in row or column 0.
  const [x, y] = [number(value.x, -1), number(value.y, -1)];
  return inside(x, y) ? { x, y } : null;
}

function readStone(value: unknown): Stone | null {
  const point = readPoint(value);
  return point && { ...point, v: isRecord(value) && value.v === 1 ? 1 : 2 };
}
