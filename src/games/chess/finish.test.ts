/*
 * Checks that ending a game during her turn clears her guard timer, and that the answer still
 * under way then plays no move.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { clock } from './clock';
import { finish } from './finish';
import { game, resetGame } from './game';
import { aiTurn } from './her-turn';

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('window', globalThis);
  resetGame();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('whoever resigns while she thinks is not held up by her patience later', async () => {
  game.turn = 'b';
  // Runs up to its first await, so the guard timer is already set here.
  const turn = aiTurn();
  expect(clock.aiGuardTimer).not.toBe(0);
  finish('lose', '', { resign: true });
  expect(clock.aiGuardTimer).toBe(0);
  await turn;
  expect(game.moves).toEqual([]);
});
