import type { Page } from '@playwright/test';
import { expect, test } from './fixture';

type Inside = { G: { Mine: { open(): void } } };

/** Where a cell of a board with nine a side lies on its canvas. */
async function tapCell(page: Page, x: number, y: number): Promise<void> {
  const board = page.locator('#mineBoard');
  const box = await board.boundingBox();
  const cell = (box?.width ?? 0) / 9.5;
  await board.tap({ position: { x: (x + 0.75) * cell, y: (y + 0.75) * cell } });
}

test('a member races her through a minefield, gives up and finds the game again', async ({
  member,
}) => {
  const phone = await member('林汐');
  const { page } = phone;
  await page.evaluate(() => (globalThis as unknown as Inside).G.Mine.open());
  await phone.tap(page.locator('[data-d=easy]'));
  await phone.sees('点击棋盘开始 · 先点任意一格，芷歌才会开始');
  await tapCell(page, 4, 4);
  await phone.sees('轮到你 · 掀开模式');
  await expect(page.locator('#minePPct')).not.toHaveText('0%');
  await expect(page.locator('#mineAPct')).not.toHaveText('0%');

  await phone.tap('插旗');
  await phone.sees('轮到你 · 插旗模式');
  await phone.tap('返回');
  await phone.sees('当前这局不会保存，退出后作废。');
  await phone.tap('继续这一局');
  await phone.tap('规则');
  await phone.tap('收起规则');
  await phone.tap('记录');
  await phone.tap('继续这一局');
  await phone.sees('轮到你 · 插旗模式');

  await phone.tap('认输');
  await phone.tap('确认认输');
  await phone.sees('你主动认输，本局判芷歌获胜。');
  await phone.sees('本局不计金币');
  await phone.tap(page.locator('.bd-result').getByText('看棋盘'));
  await phone.sees('芷歌先完成了这一局');
  await phone.tap('记录');
  await phone.tap(page.locator('[data-mi=detail]'));
  await phone.sees('双方最终棋盘');
  await expect(page.locator('#mineATruth')).toBeVisible();
  for (const title of ['扫雷记录', '扫雷 · 和芷歌比快']) {
    await phone.tap(page.locator('.bd-back'));
    await expect(page.locator('#mineTitle')).toHaveText(title);
  }
  await phone.tap(page.locator('.bd-back'));
  await expect(page.locator('#mineLayer')).toBeHidden();
});
