import type { Page } from '@playwright/test';
import type { Piece } from '../src/games/jungle/animals';
import { expect } from './fixture';
import { test } from './modules';

type Modules = {
  leave: typeof import('../src/games/jungle/leave');
  play: typeof import('../src/games/jungle/play');
  state: typeof import('../src/games/jungle/game');
  back: typeof import('../src/shell/back-key');
};

/** A game in which the member's rat stands before her elephant, and she regrets whatever she loses. */
test.beforeEach(async ({ page, load }) => {
  await load('core/store');
  await page.evaluate(async () => {
    Math.random = () => 0;
    document.body.innerHTML = '<div id="frame"></div>';
    const inside = globalThis as unknown as Modules;
    const from = (name: string) => import(`/src/${name}.ts`);
    await from('games/jungle/room');
    inside.leave = await from('games/jungle/leave');
    inside.play = await from('games/jungle/play');
    inside.state = await from('games/jungle/game');
    inside.back = await from('shell/back-key');
    inside.leave.enter();
    inside.play.start('easy');
    const { game } = inside.state;
    const board: (Piece | '')[] = [...game.board];
    board[48] = '';
    board[27] = 'rR';
    Object.assign(game, { board, moveCount: 6 });
    await inside.play.playMove({ from: 27, to: 20, cap: true, jump: false, promise: 0 });
  });
  await expect(page.getByText('本局剩余 2 次')).toBeVisible();
});

const state = (page: Page) =>
  page.evaluate(() => {
    const { moveCount, turn, board } = (globalThis as unknown as Modules).state.game;
    return { moveCount, turn, elephant: board.includes('bE') };
  });

test('she asks for her elephant, gets it back and moves again', async ({ page }) => {
  await page.getByText('同意', { exact: true }).click();
  await expect.poll(() => state(page)).toEqual({ moveCount: 7, turn: 'r', elephant: true });
});

test('nothing takes the place of her question, and after a refusal she plays on', async ({
  page,
}) => {
  for (const name of ['重开', '认输', '悔棋 3'])
    await page.getByText(name, { exact: true }).click();
  await expect(page.getByText('本局剩余 2 次')).toBeVisible();
  expect(await state(page)).toEqual({ moveCount: 7, turn: 'r', elephant: false });
  await page.getByText('不同意').click();
  await expect.poll(() => state(page)).toEqual({ moveCount: 8, turn: 'r', elephant: false });
});
