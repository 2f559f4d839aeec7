import { GameLearn } from '../shared/learn/game-learn';
import type { Move } from './engine/squares';
import { game } from './game';
import { at, isBlack, legalFor, samePlace } from './rules';

/** A black move: from x, y to x, y. */
type Entry = readonly [number, number, number, number];

const HORSE_LEFT: Entry = [1, 0, 2, 2];
const HORSE_RIGHT: Entry = [7, 0, 6, 2];
const CANNON_LEFT: Entry = [1, 2, 4, 2];
const CANNON_RIGHT: Entry = [7, 2, 4, 2];
const PAWN_LEFT: Entry = [2, 3, 2, 4];
const PAWN_RIGHT: Entry = [6, 3, 6, 4];
const ADVISOR_LEFT: Entry = [3, 0, 4, 1];
const ADVISOR_RIGHT: Entry = [5, 0, 4, 1];
const CHARIOT_LEFT: Entry = [0, 0, 1, 0];
const CHARIOT_RIGHT: Entry = [8, 0, 7, 0];

/** By red's first move. */
const OPENING_REPLIES: Readonly<Record<string, readonly Entry[]>> = {
  '7,7,4,7': [HORSE_LEFT, PAWN_LEFT, CANNON_LEFT],
  '1,7,4,7': [HORSE_RIGHT, PAWN_RIGHT, CANNON_RIGHT],
  '7,9,6,7': [PAWN_LEFT, HORSE_LEFT, CANNON_LEFT],
  '1,9,2,7': [PAWN_RIGHT, HORSE_RIGHT, CANNON_RIGHT],
  '6,6,6,5': [CANNON_LEFT, HORSE_RIGHT, HORSE_LEFT],
  '2,6,2,5': [CANNON_RIGHT, HORSE_LEFT, HORSE_RIGHT],
  '4,6,4,5': [CANNON_LEFT, CANNON_RIGHT, HORSE_LEFT],
  '6,9,4,7': [CANNON_LEFT, HORSE_LEFT, HORSE_RIGHT],
  '2,9,4,7': [CANNON_RIGHT, HORSE_RIGHT, HORSE_LEFT],
  '5,9,4,8': [CANNON_LEFT, HORSE_RIGHT, HORSE_LEFT],
  '3,9,4,8': [CANNON_RIGHT, HORSE_LEFT, HORSE_RIGHT],
  '8,9,8,8': [CANNON_LEFT, HORSE_LEFT, HORSE_RIGHT],
  '0,9,0,8': [CANNON_RIGHT, HORSE_RIGHT, HORSE_LEFT],
  '7,7,6,7': [HORSE_LEFT, PAWN_LEFT, HORSE_RIGHT],
  '1,7,2,7': [HORSE_RIGHT, PAWN_RIGHT, HORSE_LEFT],
  '0,6,0,5': [CANNON_RIGHT, HORSE_RIGHT, HORSE_LEFT],
  '8,6,8,5': [CANNON_LEFT, HORSE_LEFT, HORSE_RIGHT],
  '7,9,8,7': [CANNON_LEFT, HORSE_LEFT, HORSE_RIGHT],
  '1,9,0,7': [CANNON_RIGHT, HORSE_RIGHT, HORSE_LEFT],
};

const BOOK_COMMON: readonly Entry[] = [
  ADVISOR_LEFT,
  ADVISOR_RIGHT,
  [6, 0, 4, 2],
  [2, 0, 4, 2],
  CHARIOT_LEFT,
  CHARIOT_RIGHT,
  PAWN_LEFT,
  PAWN_RIGHT,
  [0, 3, 0, 4],
  [8, 3, 8, 4],
  [1, 0, 0, 2],
  [7, 0, 8, 2],
];

const OPENING_GENERIC: readonly Entry[] = [
  CANNON_LEFT,
  CANNON_RIGHT,
  HORSE_LEFT,
  HORSE_RIGHT,
  PAWN_LEFT,
  PAWN_RIGHT,
  ADVISOR_LEFT,
  ADVISOR_RIGHT,
  CHARIOT_LEFT,
  CHARIOT_RIGHT,
];

/** The book serves her first four moves. */
const LAST_PLY = 8;

/** What the book advises black to play now, whatever has become of the board; null without advice. */
export function bookMove(): Move | null {
  const first = game.moves[0];
  if (!first || game.moves.length > LAST_PLY) return null;
  const key = [first.from.x, first.from.y, first.to.x, first.to.y].join();
  const turn = Math.floor(game.moves.length / 2);
  const replies = Object.hasOwn(OPENING_REPLIES, key) ? OPENING_REPLIES[key] : undefined;
  const list = replies ? [...rotated(replies, turn), ...BOOK_COMMON] : rotated(BOOK_COMMON, turn);
  return (
    bookCandidateLearned(list, key) ??
    bookCandidateLearned([...OPENING_GENERIC, ...BOOK_COMMON], key)
  );
}

const rotated = <T>(list: readonly T[], by: number): T[] => [
  ...list.slice(by % list.length),
  ...list.slice(0, by % list.length),
];

/** The possible entry with which this player fared worst; the earliest among equals. */
function bookCandidateLearned(list: readonly Entry[], firstKey: string): Move | null {
  let best: { move: Move; score: number } | null = null;
  for (const entry of list) {
    const [x, y, toX, toY] = entry;
    const to = { x: toX, y: toY };
    if (!isBlack(at(x, y)) || !legalFor(x, y).some((place) => samePlace(place, to))) continue;
    const score = -GameLearn.openingScore('chess', firstKey, entry.join());
    if (!best || score > best.score) best = { move: { from: { x, y }, to }, score };
  }
  return best?.move ?? null;
}
