import type { Page } from '@playwright/test';
import type { App } from '../src/core/base/app';
import { expect, test } from './fixture';
import type { Phone } from './phone';

/** Chance says this whenever it is asked. The hard level leaves her stones to no chance. */
const luck = (draw: number) => (page: Page) => page.addInitScript(`Math.random = () => ${draw}`);

async function openGames({ page, sees }: Phone): Promise<void> {
  await page.evaluate(() => (globalThis as unknown as { G: App }).G.Games?.open?.());
  await sees('五个小游戏，都和芷歌有关');
}

/** With a hasty finger: its second tap chooses no level and places no stone. */
async function begin(phone: Phone): Promise<void> {
  const named = (name: string) => phone.page.getByText(name, { exact: true });
  await phone.tapTwice(named('和芷歌下五子棋'));
  await phone.tapTwice(named('困难'));
  await phone.sees('轮到你落子');
}

const back = ({ page }: Phone) => page.locator('#gmLayer').getByLabel('返回', { exact: true });

/** Places stones by column and row, each when it is the member's turn. */
async function place({ page }: Phone, ...cells: string[]): Promise<void> {
  const board = page.getByRole('img', { name: '棋盘' });
  const size = (await board.boundingBox())?.width ?? 0;
  const at = (line: number) => 14 + (line * (size - 28)) / 14;
  for (const cell of cells) {
    const [x = 0, y = 0] = cell.split(',').map(Number);
    await expect(page.getByText('轮到你落子')).toBeVisible();
    // She may have answered before a busy machine looks again.
    const watch = await page.locator('#gmLayer').evaluateHandle(watchForHerTurn);
    await board.tap({ position: { x: at(x), y: at(y) } });
    await watch.evaluate(({ herTurn }) => herTurn);
  }
}

/** Runs in the page. The promise lies in a record, or the test would wait for it before it taps. */
function watchForHerTurn(layer: Element): { herTurn: Promise<void> } {
  const herTurn = new Promise<void>((resolve) => {
    const watch = new MutationObserver(() => {
      if (layer.querySelector('#gmStatus')?.textContent === '轮到你落子') return;
      watch.disconnect();
      resolve();
    });
    watch.observe(layer, { subtree: true, childList: true, characterData: true });
  });
  return { herTurn };
}

test('a member beats her at gomoku, is paid once, and looks at the game again', async ({
  member,
}) => {
  const phone = await member('林汐', { before: luck(0.99) });
  const { page, tap, sees } = phone;
  await phone.goTo('社区');
  await tap('进入芷歌的小屋');
  await tap('进入小屋');
  await phone.write('输入一个称呼，最多 8 个字', '小林');
  await tap('写好了，进小屋');
  await tap('知道啦，先看看今天');
  await tap('小游戏');
  await begin(phone);
  await place(phone, '7,7', '8,8', '9,8', '10,7', '8,9', '11,6', '7,10');
  await sees('恭喜你赢了');
  const coins = page.locator('.bd-coin');
  const before = Number((await coins.innerText()).replace(/\D/g, ''));
  await phone.tapTwice('领取本局 +10 金币');
  await sees('本局金币已领取');
  await expect(coins).toHaveText(`🪙 ${before + 10}`);
  await expect(page.getByText('恭喜你赢了'), 'the second tap starts no new game').toBeVisible();

  await tap('关闭');
  await sees('你赢了这一局');
  await tap(page.getByRole('button', { name: '点击回看棋谱' }));
  await sees('你只用了 13 手就把线连起来了，我还在补另一头。这个开局很干净，我输得不冤。');
  await tap('返回对局列表');
  await tap(back(phone));
  await sees('最近 1 局 · 点开可回看棋谱');

  await begin(phone);
  await place(phone, '7,7');
  await tap(page.getByRole('button', { name: '点击回看棋谱' }));
  await sees('您当前正在对局当中，请对局后再回看棋谱');
  await tap(back(phone));
  await tap('返回主页');
  await sees('最近 1 局 · 点开可回看棋谱');
  await tap(back(phone));
  await sees(`🪙 ${before + 10}`);
  await expect(page.getByRole('button', { name: '小游戏' })).toBeVisible();
});

test('scrolling places no stone, moves are taken back by agreement, and she is not interrupted', async ({
  member,
}) => {
  const phone = await member('林汐', { before: luck(0) });
  const { page, tap, sees } = phone;
  await openGames(phone);
  await begin(phone);
  const finger = await phone.touch(page.getByRole('img', { name: '棋盘' }));
  await finger.moveBy(0, -60);
  await finger.lift();
  await place(phone, '7,7', '8,8', '9,8', '10,7', '8,9');
  await sees('芷歌想悔棋');
  await tap(back(phone));
  await sees('先回答这一问，再做别的');
  await tap('同意');
  await sees('轮到你落子');

  await tap('悔棋 剩 3 次');
  await sees('将撤回你第 7 手（第 8 行第 11 列）');
  await tap('确定悔棋');
  await sees('芷歌同意了悔棋');
  await expect(page.getByRole('button', { name: '悔棋 剩 2 次' })).toBeDisabled();
  await tap('认输');
  await tap('确认认输');
  await sees('你主动认输，这局按负局记录，棋谱也会保存。');
  await sees('领取本局 +5 金币');

  // What is not claimed at once waits under the board, with that of the games before.
  await tap('再来一局');
  await tap('认输');
  await tap('确认认输');
  await tap('领取本局 +5 金币');
  await tap('关闭');
  await tap('领取');
  await sees('本局金币已领取');

  // The day's fourth game pays nothing, but what the third has earned is not lost over it.
  for (let game = 3; game <= 4; game++) {
    await tap(game === 3 ? '重新开始' : '再来一局');
    await tap('认输');
    await tap('确认认输');
  }
  await sees('本局不计金币（今日奖励局数已满）');
  await tap('领取 +5 金币');
  await sees('今日奖励已领完');
  await tap('关闭');
  await tap(back(phone));
  await sees('五个小游戏，都和芷歌有关');
});

test('the finger that taps places the stone, not the thumb that rests on the board', async ({
  member,
}) => {
  const phone = await member('林汐', { before: luck(0) });
  const { page, tap, sees } = phone;
  await openGames(phone);
  await begin(phone);
  const board = page.getByRole('img', { name: '棋盘' });
  // A board that has just come up takes no touch yet.
  await board.tap({ trial: true });
  const thumb = await phone.touch(board);
  const line = (((await board.boundingBox())?.width ?? 0) - 28) / 14;
  await thumb.tapBeside(-3 * line, 2 * line);
  const undo = page.getByRole('button', { name: '悔棋 剩 3 次' });
  await expect(undo).toBeEnabled();
  await sees('轮到你落子');
  await thumb.lift();
  await tap(undo);
  await sees('将撤回你第 1 手（第 10 行第 5 列）');
});

test('every game opens from the hub and leads back to it', async ({ member }) => {
  const old = [{ r: 'b', t: Date.now(), n: 46, d: '普通' }];
  const phone = await member('林汐', { storage: { 'qnl.jungle.hist.v1': JSON.stringify(old) } });
  const { page, tap, sees } = phone;
  await openGames(phone);
  const onTop = page.locator('.layer.on').last();
  for (const [card, game] of [
    ['和芷歌下中国象棋', '选择本局难度'],
    ['和芷歌扫雷', '双方独立雷图 · 各自翻格 · 先完成者胜'],
    ['和芷歌下斗兽棋', '四档难度'],
  ] as const) {
    await tap(page.getByText(card, { exact: true }));
    await expect(onTop.getByText(game, { exact: true })).toBeVisible();
    await tap(onTop.getByLabel('返回', { exact: true }));
    await expect(onTop).toHaveId('gmLayer');
    await sees('五个小游戏，都和芷歌有关');
  }
  await tap(page.getByText('最近 1 局 · 点开可回看棋谱'));
  await tap(page.getByText('旧记录无棋盘'));
  await expect(onTop).toHaveId('jgLayer');
  await tap(onTop.getByText('关闭', { exact: true }));
  await expect(page.locator('#gmTitle')).toHaveText('对局记录');
  await expect(onTop).toHaveId('gmLayer');
});
