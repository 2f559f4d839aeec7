import type { Page } from '@playwright/test';
import type { Piece } from '../src/games/jungle/animals';
import { expect } from './fixture';
import { test } from './modules';

type Modules = {
  play: typeof import('../src/games/jungle/play');
  state: typeof import('../src/games/jungle/game');
};

/** The game alone, at its easiest. She regrets whatever she loses. */
test.beforeEach(async ({ page, load }) => {
  await load('core/document/store');
  await page.evaluate(async () => {
    Math.random = () => 0;
    document.body.innerHTML = '<div id="frame"></div>';
    const inside = globalThis as unknown as Modules;
    const from = (name: string) => import(`/src/games/jungle/${name}.ts`);
    (await from('room')).enter();
    inside.play = await from('play');
    inside.state = await from('game');
  });
});

/** The middle of a game in which this piece has come from its first cell to another one. */
const reach = (page: Page, piece: Piece, cell: number) =>
  page.evaluate(
    ([moved, to]) => {
      const { play, state } = globalThis as unknown as Modules;
      play.start('easy');
      const board = state.game.board.map((one) => (one === moved ? '' : one));
      board[to] = moved;
      Object.assign(state.game, { board, moveCount: 6 });
    },
    [piece, cell] as const,
  );

async function move(page: Page, from: number, to: number): Promise<void> {
  for (const cell of [from, to]) await page.locator('.jg-cell').nth(cell).click();
}

const state = (page: Page) =>
  page.evaluate(() => {
    const { moveCount, turn, board } = (globalThis as unknown as Modules).state.game;
    return { moveCount, turn, elephant: board.includes('bE') };
  });

test('she asks for her elephant, gets it back and moves again', async ({ page }) => {
  await reach(page, 'rR', 27);
  await move(page, 27, 20);
  await expect(page.getByText('本局剩余 2 次')).toBeVisible();
  await page.getByText('同意', { exact: true }).click();
  await expect.poll(() => state(page)).toEqual({ moveCount: 7, turn: 'r', elephant: true });
});

test('nothing takes the place of her question, and after a refusal she plays on', async ({
  page,
}) => {
  await reach(page, 'rR', 27);
  await move(page, 27, 20);
  await expect(page.getByText('本局剩余 2 次')).toBeVisible();
  for (const name of ['重开', '认输', '悔棋 3'])
    await page.getByText(name, { exact: true }).click();
  await expect(page.getByText('本局剩余 2 次')).toBeVisible();
  expect(await state(page)).toEqual({ moveCount: 7, turn: 'r', elephant: false });
  await page.getByText('不同意').click();
  await expect.poll(() => state(page)).toEqual({ moveCount: 8, turn: 'r', elephant: false });
});

test('whoever reaches her den has won, with all pieces still on the board', async ({ page }) => {
  await reach(page, 'rC', 10);
  await move(page, 10, 3);
  await expect(page.getByText('你进入芷歌的兽穴，赢下这一局。')).toBeVisible();
  await expect(page.getByText('最后一手：猫 (3,1) → (3,0)')).toBeVisible();
  await page.getByText('看棋盘').click();
  await expect(page.locator('#jgStatus')).toHaveText('你赢了');
  await expect(page.locator('#jgUndo')).toBeDisabled();
  await expect(page.locator('#jgPieces .jg-token')).toHaveCount(16);
});
