import type { Page, Route } from '@playwright/test';
import type { hooks } from '../src/games/chess/hooks';
import { expect, test } from './fixture';

interface Inside {
  G: { Games: { open(): void }; Chess: { open(): void; _test(): typeof hooks } };
}

/** Chance decides what she grants and asks: `draw` is what it always draws. */
const withChance = (draw: number) => (page: Page) =>
  page.addInitScript((drawn) => {
    Math.random = () => drawn;
  }, draw);

const openGame = (page: Page) =>
  page.evaluate(() => (globalThis as unknown as Inside).G.Chess.open());

/** Brings the running game to the position after these moves. */
const playFromStart = (page: Page, moves: string) =>
  page.evaluate((names) => {
    const chess = (globalThis as unknown as Inside).G.Chess._test();
    chess.reset();
    const plies = names.map((name) => {
      const [x = 0, y = 0, toX = 0, toY = 0] = [...name].map((sign) => Number.parseInt(sign, 19));
      const move = { from: { x: x - 10, y: 9 - y }, to: { x: toX - 10, y: 9 - toY } };
      const p = chess.at(move.from.x, move.from.y);
      return { ...move, p, c: chess.apply(move), chk: false };
    });
    chess.setMoves(plies);
    chess.rebuildPositions();
    if (!chess.sane()) throw new Error('these moves do not make a game');
  }, moves.split(' '));

const plies = (page: Page) =>
  page.evaluate(() => (globalThis as unknown as Inside).G.Chess._test().state().moves.length);

/** A point of the board on the screen, by its name: a0 is the left corner nearest to the player. */
async function spot(page: Page, name: string) {
  const box = await page.locator('#chBoard').boundingBox();
  if (!box) throw new Error('no board');
  const cell = (box.width - 38) / 8;
  const [x, y] = [name.charCodeAt(0) - 97, 9 - Number(name[1])];
  return { x: box.x + 19 + x * cell, y: box.y + 19 + y * cell };
}

async function tapMove(page: Page, from: string, to: string): Promise<void> {
  // A board that has just come up takes no touch yet.
  await page.locator('#chBoard').tap({ trial: true });
  for (const name of [from, to]) {
    const { x, y } = await spot(page, name);
    await page.touchscreen.tap(x, y);
  }
}

test('a member plays, takes a move back, wins, is paid and looks at the game again', async ({
  member,
}) => {
  const phone = await member('林汐', { before: withChance(0.5) });
  const { page } = phone;
  await page.evaluate(() => (globalThis as unknown as Inside).G.Games.open());
  await phone.tap(page.getByText('和芷歌下中国象棋', { exact: true }));
  await phone.tap(page.locator('[data-d=easy]'));
  await tapMove(page, 'h2', 'e2');
  await expect.poll(() => plies(page)).toBe(2);

  // A piece can be carried, too, and one that cannot go there comes back.
  const [from, wrong, to] = await Promise.all(['h0', 'h5', 'g2'].map((name) => spot(page, name)));
  for (const end of [wrong, to]) {
    await page.mouse.move(from?.x ?? 0, from?.y ?? 0);
    await page.mouse.down();
    await page.mouse.move(end?.x ?? 0, end?.y ?? 0, { steps: 4 });
    // The thumb that holds the phone touches the board, too.
    await page.touchscreen.tap(from?.x ?? 0, from?.y ?? 0);
    await page.mouse.up();
  }
  await expect.poll(() => plies(page)).toBe(4);

  await phone.tap(page.locator('#chUndo'));
  await phone.sees(/将撤回你第 3 手 马（10,8）→（8,7）/);
  await phone.tap('确定悔棋');
  await phone.sees('芷歌同意了悔棋');
  expect(await plies(page)).toBe(2);
  await expect(page.locator('#chUndo')).toBeDisabled();

  await playFromStart(page, 'h2e2 b9c7 e2e6 b7b5 b2e2 b5e5');
  await tapMove(page, 'e2', 'e5');
  await phone.sees('恭喜你赢了');
  await phone.tapTwice('领取 +10 金币');
  await phone.sees('已领取 +10 金币');
  await phone.sees('10/30 金币');

  await phone.tap('返回对局列表');
  await phone.tap(page.locator('.bd-record'));
  await phone.sees('你赢了 · 7 手 · 简单');
  await phone.sees(/形成将死。 你最后一步：炮（8,5）→（5,5），吃掉了芷歌的炮。/);
  for (let screen = 0; screen < 3; screen++) await phone.tap(page.locator('[data-ch=back]'));
  await phone.sees('五个小游戏，都和芷歌有关');
});

test('coins that are not claimed at once wait under the board, which is left without a question', async ({
  member,
}) => {
  const phone = await member('林汐');
  const { page } = phone;
  await openGame(page);
  await phone.tap(page.locator('[data-d=easy]'));
  await phone.tap('认输');
  await phone.tap('确认认输');
  await phone.tap('关闭');
  await phone.tap('领取');
  await phone.sees('本局金币已领取');
  await phone.tap('重新开始');
  await phone.sees('轮到你走子');
});

test('her wish to take a move back waits for an answer, and the way back refuses it', async ({
  member,
}) => {
  const phone = await member('林汐', { before: withChance(0), native: true });
  const { page } = phone;
  await openGame(page);
  await phone.tap(page.locator('[data-d=easy]'));
  await playFromStart(page, 'h2e2 a9a8 a0a1 a8a9');
  await tapMove(page, 'e2', 'e6');
  await phone.sees('芷歌想悔棋');

  await page.evaluate(() => document.querySelector<HTMLElement>('[data-ch=restart]')?.click());
  await phone.sees('芷歌想悔棋');
  expect(await phone.shell.back()).toBe(true);
  await expect.poll(() => plies(page)).toBe(6);
});

test('a move that would lose at once is asked about, and the way back lets the member choose another', async ({
  member,
}) => {
  const phone = await member('林汐', { native: true });
  const { page } = phone;
  await openGame(page);
  await phone.tap(page.locator('[data-d=easy]'));
  await playFromStart(page, 'e3e4 b7b4 f0e1 b4c4');
  await tapMove(page, 'e4', 'e5');
  await phone.sees('这步有被将死的危险');
  expect(await phone.shell.back()).toBe(true);
  expect(await plies(page)).toBe(4);
  await tapMove(page, 'e1', 'f0');
  await expect.poll(() => plies(page)).toBe(6);
});

for (const [trouble, answer] of [
  ['fails', (route: Route) => route.fulfill({ status: 500 })],
  ['names an impossible move', (route: Route) => route.fulfill({ json: { move: 'a0a9' } })],
  ['says nothing', (route: Route) => route.request().frame().page().clock.fastForward(13_000)],
] as const) {
  test(`she plays on by herself when the server's engine ${trouble}`, async ({ member }) => {
    const phone = await member('林汐', { before: (page) => page.clock.install() });
    const { page } = phone;
    await page.route('**/api/chess/ai', answer);
    await openGame(page);
    await phone.tap(page.locator('[data-d=hard]'));
    await tapMove(page, 'h2', 'e2');
    await expect.poll(() => plies(page)).toBe(2);
  });
}

test('an answer to the game before never reaches the new one', async ({ member, faults }) => {
  const phone = await member('林汐');
  const { page } = phone;
  const answer = faults.hold({ path: '/api/chess/ai' });
  await openGame(page);
  await phone.tap(page.locator('[data-d=nightmare]'));
  const asked = page.waitForRequest('**/api/chess/ai');
  await tapMove(page, 'h2', 'e2');
  const request = await asked;
  await phone.tap('重新开始');
  await phone.tap(page.locator('[data-ch=restart-yes]'));
  answer();
  // There is none when a busy machine took so long that the app has given it up.
  await (await request.response())?.finished();
  await phone.sees('轮到你走子');
  expect(await plies(page)).toBe(0);
});
