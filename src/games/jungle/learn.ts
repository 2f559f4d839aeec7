import { number, record } from '../../core/base/read';
import { readStored, removeKey, writeStored } from '../../core/base/storage';
import { readCounts } from '../shared/learn/profile';
import { animalOf, type Piece } from './animals';
import { type Move, moveKey } from './moves';

const LKEY = 'qnl.jungle.learn.v2';
/** Learnt under other rules of capture. */
const OUTDATED = 'qnl.jungle.learn.v1';
/** The cells in the member's back rows from which a plan begins. */
const BEGINNINGS = [53, 55, 56, 58, 59, 60, 61, 62];

/** What she knows of whoever plays on this phone. */
export const learn = readLearn();

function readLearn() {
  removeKey(OUTDATED);
  const stored = record(readStored(LKEY));
  const { p, first, games, caps } = stored.p ? stored : record(null);
  return {
    /** How often each animal was moved. */
    p: readCounts(p),
    /** How often a game began with each move. */
    first: readCounts(first),
    games: number(games),
    caps: number(caps),
  };
}

export function learnPlayerMove(piece: Piece, move: Move): void {
  count(learn.p, animalOf(piece));
  if (BEGINNINGS.includes(move.from)) count(learn.first, moveKey(move));
  if (move.cap) learn.caps += 1;
  saveLearn();
}

export function learnEnd(): void {
  learn.games += 1;
  saveLearn();
}

function count(counted: Record<string, number>, key: string): void {
  counted[key] = (counted[key] ?? 0) + 1;
}

function saveLearn(): void {
  writeStored(LKEY, learn);
}
