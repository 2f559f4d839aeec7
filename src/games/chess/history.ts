import { listOf, number, record, text } from '../../core/base/read';
import type { StoredKey } from '../../core/base/stored-keys';
import { Store } from '../../core/document/store';
import { gameHistory } from '../shared/history';
import type { Place } from './engine/squares';
import { inB } from './rules';

/** One ply of a finished game: from, to, the piece and what it took. */
interface RecordedMove {
  f: Place;
  t: Place;
  p: string;
  c: string;
}

/** A finished game as the device keeps it. Games of early versions lack their moves or the reason. */
export interface ChessRecord {
  /** From the player's side: `win`, `lose` or `draw`. */
  r: string;
  t: number;
  n: number;
  /** The label of the level. */
  d: string;
  reason: string;
  by: 'resign' | '';
  mv: RecordedMove[] | null;
}

const histKey = (): StoredKey => `qnl.chess.v1.${Store.get().me.uid || 'guest'}`;

export const { all: hist, keep: keepGame } = gameHistory({
  key: histKey,
  kept: 10,
  read: readRecord,
});

export function readRecord(value: unknown): ChessRecord {
  const { r, t, n, d, reason, by, mv } = record(value);
  return {
    r: text(r),
    t: number(t),
    n: number(n),
    d: text(d) || '普通',
    reason: text(reason),
    by: by === 'resign' ? 'resign' : '',
    mv: Array.isArray(mv) ? listOf(mv, readMove) : null,
  };
}

function readMove(value: unknown): RecordedMove | null {
  const { f, t, p, c } = record(value);
  const [from, to] = [readPlace(f), readPlace(t)];
  return from && to ? { f: from, t: to, p: text(p), c: text(c) } : null;
}

function readPlace(value: unknown): Place | null {
  const place = record(value);
  const [x, y] = [number(place.x, -1), number(place.y, -1)];
  return inB(x, y) ? { x, y } : null;
}
