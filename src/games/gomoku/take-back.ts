import type { Stone } from './engine/board';
import { gomokuState as game } from './state';

/** The last two stones, if the first of them is of that side and the other answers it. */
export function lastPair(first: 1 | 2): readonly [Stone, Stone] | null {
  const [one, two] = game.moves.slice(-2);
  return one?.v === first && two && two.v !== first ? [one, two] : null;
}

/** Puts a mark on both stones. */
export function markPair(pair: readonly Stone[]): void {
  game.undoMarks = pair;
}

export function unmark(): void {
  game.undoMarks = [];
}

/** Her stone of the two is the one that she will not repeat. */
export function removeLastPair(): void {
  const pair = game.moves.splice(-2);
  game.avoidPoint = pair.find((stone) => stone.v === 2) ?? null;
}

/** 第 3 手（第 8 行第 8 列） */
export function moveText(stone: Stone): string {
  return `第 ${game.moves.indexOf(stone) + 1} 手（第 ${stone.y + 1} 行第 ${stone.x + 1} 列）`;
}
