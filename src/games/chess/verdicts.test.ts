import { beforeEach, expect, test } from 'vitest';
import { cells } from './engine/boards.fixture';
import { game, resetGame } from './game';
import { ensureBoardState } from './integrity';
import { applyRaw, at, inCheck } from './rules';
import { checkLoopRounds, isDraw, losesByChecking, notePosition } from './verdicts';

beforeEach(resetGame);

/** Plays plies such as "7747" (x, y, x, y) on the board of the running game. */
function play(...plies: string[]): void {
  for (const ply of plies) {
    const [x = 0, y = 0, toX = 0, toY = 0] = [...ply].map(Number);
    const step = { from: { x, y }, to: { x: toX, y: toY } };
    const p = at(x, y);
    const c = applyRaw(step);
    game.turn = game.turn === 'r' ? 'b' : 'r';
    game.moves.push({ ...step, p, c, chk: inCheck(game.turn) });
    game.noCapturePlies = c ? 0 : game.noCapturePlies + 1;
    notePosition();
  }
}

/** Red's chariot checks a king who steps to and fro between two ranks. */
const LOOP = ['0500', '3031', '0001', '3130', '0100', '3031', '0001'];

test('checking in a loop is warned of once and then loses, and no draw cuts it short', () => {
  game.board = cells('3k5/9/9/9/9/R8/9/9/9/5K3');
  const rounds = LOOP.map((ply, i) => {
    play(ply);
    return i % 2 ? '' : `${checkLoopRounds('r')} ${losesByChecking('r')}`;
  });
  expect(rounds.filter(Boolean)).toEqual(['0 false', '0 false', '2 false', '2 true']);
  expect(isDraw(true)).toBe(false);
});

test('a check that is missing breaks the loop, and the third return of a position is a draw', () => {
  const toAndFro = ['7967', '1022', '6779', '2210'];
  play(...toAndFro, ...toAndFro);
  expect([checkLoopRounds('r'), isDraw(false)]).toEqual([0, false]);
  play(...toAndFro);
  expect(isDraw(false)).toBe(true);
});

test('sixty moves of each side without a capture are a draw', () => {
  play('7747');
  game.noCapturePlies = 119;
  expect(isDraw(false)).toBe(false);
  game.noCapturePlies = 120;
  expect(isDraw(false)).toBe(true);
});

test('a board that disagrees with its moves is set up again from them', () => {
  play('7747', '1022', '7967');
  const sound = [...game.board];
  applyRaw({ from: { x: 0, y: 0 }, to: { x: 0, y: 1 } });
  expect(ensureBoardState()).toBe(true);
  expect(game.board).toEqual(sound);

  // A second red move in a row never happened.
  game.moves.push({ from: { x: 0, y: 9 }, to: { x: 0, y: 8 }, p: 'R', c: '', chk: false });
  expect(ensureBoardState()).toBe(true);
  expect([game.moves.length, game.turn, game.board]).toEqual([3, 'b', sound]);
});
