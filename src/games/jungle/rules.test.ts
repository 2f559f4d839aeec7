import { expect, test } from 'vitest';
import { animalOf, other, type Piece, RANK, type Side } from './animals';
import { applyMove, type Board, cellOf, setupBoard, xyOf } from './board';
import { allMoves, moveKey } from './moves';

/** A board with these pieces only: { rL: [0, 3] } */
function put(pieces: Partial<Record<Piece, [x: number, y: number]>>): Board {
  const board = setupBoard().map((): Piece | '' => '');
  for (const [piece, [x, y]] of Object.entries(pieces)) board[cellOf(x, y)] = piece as Piece;
  return board;
}

test.each<[string, Parameters<typeof put>[0], Piece, string]>([
  ['a rat on land takes the elephant', { rR: [0, 3], bE: [0, 2] }, 'rR', '0,2 1,3 0,4'],
  ['a rat in the water does not', { rR: [1, 3], bE: [0, 3] }, 'rR', '1,2 2,3 1,4'],
  ['an elephant leaves a rat alone', { rE: [0, 1], bR: [0, 2] }, 'rE', '0,0 1,1'],
  ['unless it stands in a trap of its', { rE: [3, 6], bR: [3, 7] }, 'rE', '3,5 4,6 3,7 2,6'],
  ['a rat on land cannot reach into the water', { rR: [0, 3], bR: [1, 3] }, 'rR', '0,2 0,4'],
  ['rats fight in the water', { rR: [1, 4], bR: [1, 3] }, 'rR', '1,3 2,4 1,5 0,4'],
  [
    'the smallest takes whoever sits in its trap',
    { rR: [3, 6], bL: [3, 7] },
    'rR',
    '3,5 4,6 3,7 2,6',
  ],
  [
    'who steps into a trap to take keeps its strength',
    { rL: [3, 2], bW: [3, 1] },
    'rL',
    '3,1 4,2 3,3 2,2',
  ],
  ['but not against a stronger one there', { rL: [3, 2], bE: [3, 1] }, 'rL', '4,2 3,3 2,2'],
  ['a lion leaps across', { rL: [0, 3] }, 'rL', '0,2 0,4 3,3'],
  ['from the middle both ways', { rT: [3, 4] }, 'rT', '3,3 3,5 6,4 0,4'],
  ['a rat in the water stops it', { rL: [0, 3], bR: [2, 3] }, 'rL', '0,2 0,4'],
  ['also its own', { rL: [0, 3], rR: [1, 3] }, 'rL', '0,2 0,4'],
  ['a tiger leaps lengthways and takes', { rT: [1, 2], bD: [1, 6] }, 'rT', '1,1 2,2 0,2 1,6'],
  ['nobody lands on a friend', { rT: [1, 2], rD: [1, 6] }, 'rT', '1,1 2,2 0,2'],
  ['nor on a stronger one', { rT: [1, 2], bL: [1, 6] }, 'rT', '1,1 2,2 0,2'],
  ['nobody enters its own den', { rC: [3, 7] }, 'rC', '3,6 4,7 2,7'],
  ['everybody the other', { rC: [3, 1] }, 'rC', '3,0 4,1 3,2 2,1'],
  ['equals take each other', { bC: [0, 0], rC: [1, 0] }, 'bC', '1,0 0,1'],
])('%s', (_, pieces, mover, cells) => {
  const board = put(pieces);
  const moves = allMoves(board, mover[0] as Side).filter(({ from }) => board[from] === mover);
  expect(moves.map(({ to }) => xyOf(to).join()).join(' ')).toBe(cells);
});

/** The rules once more, told by the way from one cell to another instead of by what a piece can do. */
function isLegal(board: Board, from: number, to: number): boolean {
  const [mover, there] = [board[from], board[to]];
  if (!mover || there?.[0] === mover[0]) return false;
  const [[x, y], [tx, ty]] = [xyOf(from), xyOf(to)];
  const isWater = (cx: number, cy: number) => cy >= 3 && cy <= 5 && cx % 3 !== 0;
  const way: [number, number][] = [];
  for (let step = 1; step < Math.abs(tx - x) + Math.abs(ty - y); step++) {
    way.push([x + Math.sign(tx - x) * step, y + Math.sign(ty - y) * step]);
  }
  const [animal, isRed] = [animalOf(mover), mover[0] === 'r'];
  if ((x !== tx) === (y !== ty)) return false;
  if (tx === 3 && ty === (isRed ? 8 : 0)) return false;
  if (way.length) {
    if (animal !== 'L' && animal !== 'T') return false;
    if (!way.every(([cx, cy]) => isWater(cx, cy) && !board[cellOf(cx, cy)])) return false;
  }
  if (isWater(tx, ty) && animal !== 'R') return false;
  if (!there) return true;
  if (isWater(x, y) !== isWater(tx, ty)) return false;
  const isMyTrap = Math.abs(tx - 3) + Math.abs(ty - (isRed ? 8 : 0)) === 1;
  const pair = animal + animalOf(there);
  return isMyTrap || pair === 'RE' || (pair !== 'ER' && RANK[animal] >= RANK[animalOf(there)]);
}

test('in long games both tellings of the rules allow the same moves', () => {
  let seed = 7;
  const random = (below: number) => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % below;
  };
  const cells = setupBoard().map((_, cell) => cell);
  for (let game = 0; game < 12; game++) {
    let board = setupBoard();
    let side: Side = 'r';
    for (let ply = 0; ply < 80; ply++) {
      const moves = allMoves(board, side);
      const keys = cells.flatMap((from) =>
        board[from]?.[0] === side
          ? cells.filter((to) => isLegal(board, from, to)).map((to) => moveKey({ from, to }))
          : [],
      );
      expect(moves.map(moveKey).sort()).toEqual(keys.sort());
      const move = moves[random(moves.length)];
      if (!move) break;
      expect([move.cap, move.jump]).toEqual([
        board[move.to] !== '',
        ![1, 7].includes(Math.abs(move.from - move.to)),
      ]);
      board = applyMove(board, move);
      side = other(side);
    }
  }
});

test('the ways that a game can begin', () => {
  const count = (board: Board, side: Side, depth: number): number => {
    const moves = allMoves(board, side);
    if (depth === 1) return moves.length;
    return moves.reduce(
      (sum, move) => sum + count(applyMove(board, move), other(side), depth - 1),
      0,
    );
  };
  expect([1, 2, 3, 4].map((depth) => count(setupBoard(), 'r', depth))).toEqual([
    24, 576, 12_240, 260_099,
  ]);
});
