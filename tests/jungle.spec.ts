import type { Page } from '@playwright/test';
import { expect, test } from './fixture';

type Inside = {
  G: { Jungle: { open(options: object): void; showHistoryDetail(i: number): void } };
  left: number;
};

const cell = (page: Page, x: number, y: number) => page.locator('.jg-cell').nth(y * 7 + x);
const token = (page: Page, piece: string) => page.locator(`#jgPieces [data-p=${piece}]`);

test('a member plays jungle chess, takes a move back, gives up and looks at the end again', async ({
  member,
}) => {
  // She grants what she is asked for and asks for nothing.
  const phone = await member('林汐', {
    before: (page) => page.addInitScript(() => Object.assign(Math, { random: () => 0.99 })),
  });
  const { page } = phone;
  const start = () =>
    page.evaluate(() => {
      const inside = globalThis as unknown as Inside;
      inside.left = 0;
      inside.G.Jungle.open({ onClose: () => inside.left++ });
    });
  await start();
  await phone.tap(page.locator('[data-d=easy]'));
  await phone.sees('这局我慢一点，但不会让子。');

  for (const [x, y, why] of [
    [3, 4, '先点一枚你自己的棋子，再点可以走到的格子。'],
    [0, 0, '这是芷歌的棋子，先点你自己的棋子。'],
  ] as const) {
    await cell(page, x, y).tap();
    await phone.sees(why);
  }
  await cell(page, 2, 6).press('Enter');
  await expect(page.locator('.jg-cell.target')).toHaveCount(3);
  await cell(page, 2, 5).tap();
  await phone.sees('只有鼠能下水，其他棋子不能进河界。');
  await cell(page, 3, 6).tap();
  await phone.sees('轮到你想想了。');
  await expect(page.locator('#jgMoves')).toHaveText('2 手');
  await expect(token(page, 'rW')).toHaveAttribute('data-i', '45');

  await phone.tap('悔棋 3');
  await phone.sees('2 手 → 回到开局');
  await phone.tap('向芷歌申请');
  await phone.sees('芷歌同意悔棋：退回开局');
  await expect(page.locator('#jgMoves')).toHaveText('0 手');
  await expect(token(page, 'rW')).toHaveAttribute('data-i', '44');
  await expect(page.locator('#jgChip')).toHaveText('悔棋 2/3');

  await phone.tap('认输');
  await phone.tap('确定');
  await phone.sees('你主动认输，这一局芷歌获胜。');
  await phone.tap('选择难度');
  await phone.tap(page.locator('[data-jg=hist]'));
  await phone.sees('最后一手：没有记录最后一手');
  await expect(page.locator('.jg-still .jg-token')).toHaveCount(16);
  await page.locator('.bd-mask').tap({ position: { x: 5, y: 5 } });
  await phone.tap('返回');
  expect(await page.evaluate(() => (globalThis as unknown as Inside).left)).toBe(1);
  await expect(page.locator('#jgLayer')).toBeHidden();
});

test('she plays on where her engine cannot be fetched', async ({ member }) => {
  const phone = await member('林汐', {
    before: (page) => page.route('**/jungle-worker*', (route) => route.abort()),
  });
  const { page } = phone;
  await page.evaluate(() => (globalThis as unknown as Inside).G.Jungle.open({}));
  await phone.tap(page.locator('[data-d=easy]'));
  await cell(page, 2, 6).tap();
  await cell(page, 3, 6).tap();
  await expect(page.locator('#jgMoves')).toHaveText('2 手');
});
