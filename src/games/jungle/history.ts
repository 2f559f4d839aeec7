import { idMap } from '../../core/base/id-map';
import { isRecord, listOf, number, record, text } from '../../core/base/read';
import type { Result } from '../shared/daily-coins';
import { gameHistory } from '../shared/history';
import { type Animal, NAME, type Piece } from './animals';
import { type Board, H, type Step, W, xyOf } from './board';
import type { Played } from './game';

const HKEY = 'qnl.jungle.hist.v1';

/** A finished game. All accounts of a phone share the list. */
export interface JungleRecord {
  r: Result;
  /** The level, as it is shown. */
  d: string;
  /** Moves of both sides. */
  n: number;
  /** Its end in ms, and its length in s. */
  t: number;
  sec: number;
  /** The last board; records of old have none. */
  snap?: Board;
  last: LastMove | null;
  /** The last ten moves. */
  moves: readonly Played[];
}

/** A move with the piece that made it. */
interface LastMove extends Step {
  p: string;
}

export const { all: history, keep: keepGame } = gameHistory({
  key: () => HKEY,
  kept: 12,
  read: readRecord,
});

/** Records of old name the side that won. */
const RESULTS: Readonly<Record<string, Result>> = idMap({
  r: 'win',
  win: 'win',
  b: 'lose',
  lose: 'lose',
});

function readRecord(value: unknown): JungleRecord | null {
  if (!isRecord(value)) return null;
  const { r, d, n, t, sec, snap, last, moves } = value;
  const board = listOf(snap, readCell);
  return {
    r: RESULTS[text(r)] ?? 'draw',
    d: text(d),
    n: number(n),
    t: number(t),
    sec: number(sec),
    ...(board.length === W * H && { snap: board }),
    last: last ? { ...readStep(last), p: text(record(last).p) } : null,
    moves: listOf(moves, (move) => move as Played),
  };
}

function readStep(value: unknown): Step {
  const { from, to } = record(value);
  return { from: number(from), to: number(to) };
}

const readCell = (value: unknown): Piece | '' =>
  /^[rb][RCDWPTLE]$/.test(text(value)) ? (value as Piece) : '';

/** 豹 (3,1) → (3,0) */
export function moveText(last: LastMove | null): string {
  if (!last) return '没有记录最后一手';
  const place = (cell: number) => `(${xyOf(cell).join()})`;
  const name = last.p && `${NAME[last.p[1] as Animal] ?? '棋子'} `;
  return `${name}${place(last.from)} → ${place(last.to)}`;
}
