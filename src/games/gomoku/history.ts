import { isRecord, listOf, number, parseJson, text } from '../../core/read';
import { readKey, writeStored } from '../../core/storage';
import { Store } from '../../core/store';
import type { Result } from '../shared/daily-coins';
import { inside, type Point, type Stone } from './engine/board';

/** A finished game. */
export interface GomokuRecord {
  r: Result;
  t: number;
  /** How many stones lay on the board. */
  n: number;
  /** The level's name. */
  d: string;
  by: 'resign' | 'draw' | '';
  reason: string;
  /** Older records have no stones. */
  mv?: Stone[];
  /** The winning five. */
  line: Point[];
}

const KEPT = 12;

const historyKey = (): string => `qnl.gomoku.v2.${Store.get().me.uid || 'guest'}`;

let known: { stored: string; games: GomokuRecord[] } = { stored: '', games: [] };

/** Newest first. Every repaint of a game asks for it, so it is read only when it has changed. */
export function gomokuHistory(): readonly GomokuRecord[] {
  const stored = readKey(historyKey()) ?? '';
  if (stored !== known.stored) known = { stored, games: listOf(parseJson(stored), readGame) };
  return known.games;
}

export function keepGame(game: GomokuRecord): void {
  writeStored(historyKey(), [game, ...gomokuHistory()].slice(0, KEPT));
}

function readGame(value: unknown): GomokuRecord | null {
  if (!isRecord(value)) return null;
  const { r, by, mv } = value;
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
  const [x, y] = [number(value.x, -1), number(value.y, -1)];
  return inside(x, y) ? { x, y } : null;
}

function readStone(value: unknown): Stone | null {
  const point = readPoint(value);
  return point && { ...point, v: isRecord(value) && value.v === 1 ? 1 : 2 };
}
