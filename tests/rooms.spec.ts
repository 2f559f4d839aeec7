import type { Page } from '@playwright/test';
import type { App } from '../src/core/base/app';
import { expect, test } from './fixture';
import type { Phone } from './phone';

/** Runs in the page: keeps a list of what can be heard, by its file. Ticks of a moment do not count. */
function listen(): void {
  const players = new Set<HTMLMediaElement>();
  const { play } = HTMLMediaElement.prototype;
  HTMLMediaElement.prototype.play = function () {
    players.add(this);
    return play.call(this);
  };
  const loops = new Set<AudioBufferSourceNode>();
  const { start, stop } = AudioBufferSourceNode.prototype;
  AudioBufferSourceNode.prototype.start = function (...when) {
    if (this.loop) loops.add(this);
    start.apply(this, when);
  };
  AudioBufferSourceNode.prototype.stop = function (...when) {
    loops.delete(this);
    stop.apply(this, when);
  };
  const nameOf = ({ src }: HTMLMediaElement): string => /([\w-]+)\.\w+(\?|$)/.exec(src)?.[1] ?? '';
  const isHeard = (one: HTMLMediaElement): boolean =>
    !one.paused && !one.muted && !one.ended && one.duration > 2;
  const heard = (): string[] => [
    ...[...players].filter(isHeard).map(nameOf),
    ...[...loops].map(() => 'thanks'),
  ];
  Object.assign(globalThis, { heard });
}

const hears = ({ page }: Phone, ...names: (string | RegExp)[]) =>
  expect
    .poll(() => page.evaluate(() => (globalThis as unknown as { heard(): string[] }).heard()))
    .toEqual(names.map((name) => expect.stringMatching(name)));

test('what a member chooses to hear sounds alone, and the music of the room comes back after it', async ({
  member,
  server,
}) => {
  const song = { audio: '/media/v_tide.webm', audioDuration: 60, audioTitle: '潮信' };
  await server.as('砚秋').post('新歌', song);
  const phone = await member('林汐', {
    native: true,
    before: (page: Page) => page.addInitScript(listen),
  });
  const { page, tap } = phone;
  const thanks = () => tap(page.locator('[data-act="thanks"]'));
  await phone.goTo('社区');
  await tap(page.locator('.post', { hasText: '新歌' }).getByLabel('播放或暂停'));
  await thanks();
  await phone.sees('继续往下看');
  await hears(phone, 'v_tide');
  await tap('暂停音频');
  await hears(phone, 'thanks');
  await tap('继续播放音频');
  await hears(phone, 'v_tide');
  await tap('关闭播放条');
  await hears(phone, 'thanks');
  await phone.shell.back();

  await tap(page.locator('[data-sv="listen"]'));
  await phone.sees('已加入全服收听 · 实时同步中');
  await tap('返回');
  await tap('放下小窗，继续听');
  await thanks();
  await phone.sees('继续往下看');
  await phone.leave();
  await hears(phone);
  await phone.shell.answer('stopBgAudio', 9000);
  await phone.comeBack();
  await hears(phone, /^sv-bgm/);
});

test('no room plays into a call, whatever is tapped there, and its music comes back with the member', async ({
  member,
}) => {
  const phone = await member('林汐', {
    native: true,
    before: (page: Page) => page.addInitScript(listen),
  });
  const { page, tap, shell } = phone;
  const board = (id: string) => () => page.locator(id).tap();
  const play = (game: string, begin: () => Promise<void>) => async () => {
    await page.evaluate(() => (globalThis as unknown as { G: App }).G.Games?.open?.());
    await tap(page.getByText(game, { exact: true }));
    await begin();
  };
  const easy = () => tap(page.locator('.layer.on [data-d=easy]'));
  const rooms: [music: string, open: () => Promise<void>, touch: () => Promise<void>][] = [
    [
      'thanks',
      () => tap(page.locator('[data-act="thanks"]')),
      () => tap(page.getByText('继续往下看')),
    ],
    ['bgm-mine', play('和芷歌扫雷', easy), board('#mineBoard')],
    ['bgm-chess', play('和芷歌下中国象棋', easy), board('#chBoard')],
    ['bgm-gomoku', play('和芷歌下五子棋', easy), board('#gmLayer canvas')],
    ['bgm-jungle', play('和芷歌下斗兽棋', easy), board('#jgGrid')],
    [
      'bgm-hut',
      async () => {
        await tap('进入芷歌的小屋');
        await tap('进入小屋');
        await phone.write('输入一个称呼，最多 8 个字', '阿汐');
        await tap('写好了，进小屋');
        await tap('知道啦，先看看今天');
      },
      () => tap('设置'),
    ],
  ];
  await phone.goTo('社区');
  for (const [music, open, touch] of rooms) {
    await open();
    await hears(phone, new RegExp(music));
    await page.evaluate(() => window.QNL_onAudioFocusLoss?.());
    await hears(phone);
    await touch();
    await hears(phone);
    await phone.leave();
    await phone.comeBack();
    await hears(phone, new RegExp(music));
    if (music === 'thanks') await shell.back();
    await page.evaluate(() => {
      const { Mine, Chess, Jungle, Games } = (globalThis as unknown as { G: App }).G;
      for (const game of [Mine, Chess, Jungle, Games]) game?.close?.();
    });
  }
});

test('a question of the quiz ends with the session: the next member answers nothing', async ({
  member,
  server,
}) => {
  const phone = await member('林汐', { before: (page) => page.clock.install() });
  await expect(phone.page.locator('#tabbar .tab-badge').first()).toBeVisible();
  await phone.act('quiz-open');
  await phone.tap('开始挑战');
  await phone.sees('第 1 题');
  server.push('林汐', { type: 'kick', kind: 'session' });
  await phone.sees('账号已在其他设备登录');
  await phone.page.clock.runFor(20_000);
  await phone.catchesUp();
  expect(server.requests.filter(({ what }) => what.includes('/quiz/answer'))).toEqual([]);
});

test('a page whose room does not come says so, leads back, and comes at a tap', async ({
  member,
}) => {
  let isDown = true;
  const phone = await member('林汐', {
    before: (page: Page) =>
      page.route(/\/app\/(?!index|first).*\.js/, (route) =>
        isDown ? route.abort() : route.continue(),
      ),
  });
  await phone.goTo('我的');
  await phone.sees('没有加载出来');
  await phone.page.evaluate(() => (globalThis as unknown as { G: App }).G.app?.go('settings'));
  await phone.tap('返回');
  isDown = false;
  await phone.tap('重新加载');
  await phone.sees('小花赞赏');
});
