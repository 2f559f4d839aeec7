import type { Page } from '@playwright/test';
import { forceMinorMode } from '../standin/minor';
import { expect, test } from './fixture';
import { memberNamed } from './members';

test('a newcomer fills in the code of a friend, and both see what becomes of it', async ({
  member,
  server,
  faults,
}) => {
  const friend = memberNamed(server, '林汐');
  memberNamed(server, '小满未满').joined = server.world.now();

  const phone = await member('小满未满');
  const submit = async (code: string, answer: string) => {
    await phone.write('新账号填写邀请码', code);
    await phone.tap('提交审核');
    await phone.sees(answer);
  };
  await phone.goTo('福利');
  // At the edge the page would still move the field into sight while the button is tapped.
  await phone.page
    .getByText('提交审核')
    .evaluate((button) => button.scrollIntoView({ block: 'center' }));
  await submit(' ', '请先输入邀请码');
  await submit('NOBODY', '没有找到这个邀请码');
  const end = faults.fail(500, { path: '/api/invite/submit', error: '服务器正在休息' });
  await submit(friend.inviteCode.toLowerCase(), '服务器正在休息');
  end();
  // What was typed is still there.
  await phone.tap('提交审核');
  await phone.sees('已绑定邀请人：林汐 · 状态：待审核');

  const other = await member('林汐');
  await other.goTo('福利');
  await other.sees('邀请记录 · 1/3');
  await other.sees('待审核');
});

test('who is protected finds no way to pay or to strangers; who gives is thanked', async ({
  member,
  server,
  faults,
}) => {
  const { world, as } = server;
  const linxi = world.members.get(as('林汐').uid);
  if (!linxi) throw new Error('林汐');
  const phone = await member('林汐');
  const { page } = phone;
  await phone.goTo('福利');
  await phone.tap('自愿支持');
  forceMinorMode(world, linxi, true, '账号疑似由未成年人使用');
  await phone.sees(/自愿支持与外部群入口已关闭/);
  await phone.tap('支付宝 · 推荐');
  await phone.sees(/自愿支持与付款入口已关闭/);
  expect(await phone.controls()).not.toContain('support-pay');
  expect(await phone.controls()).not.toContain('copy-qq');
  await phone.tap(page.locator('[data-act="go-qq-group"]'));
  await phone.sees(/外部 QQ 群与第三方链接已隐藏/);
  await phone.goTo('互动');
  await phone.tap(page.locator('[data-act="support-pay"]'));
  await phone.sees(/自愿支持与付款入口已关闭/);

  forceMinorMode(world, linxi, false, '');
  await phone.goTo('福利');
  await phone.tap('自愿支持');
  await phone.tap('支付宝 · 推荐');
  await phone.sees('付款请备注：岚汐及芷歌二创项目自愿支持');
  faults.cut({ path: '/api/support' });
  await phone.tap('我已完成支付');
  await phone.sees('感谢你的支持');
});

/** How many copies of the page's music sound: loops of its own, or players of the browser. */
function countMusic(): void {
  const music = { loops: 0, players: 0 };
  Object.assign(globalThis, { music });
  const count = (
    owner: object,
    name: string,
    field: keyof typeof music,
    by: number,
    counts: (one: never) => boolean,
  ): void => {
    const original = Reflect.get(owner, name);
    Reflect.set(owner, name, function (this: never, ...given: unknown[]) {
      if (counts(this)) music[field] += by;
      return original.apply(this, given);
    });
  };
  const isLoop = (one: AudioBufferSourceNode): boolean => one.loop;
  const isThanks = (one: HTMLMediaElement): boolean => one.src.includes('thanks-bgm');
  const source = AudioBufferSourceNode.prototype;
  count(source, 'start', 'loops', 1, isLoop);
  count(source, 'stop', 'loops', -1, isLoop);
  count(HTMLMediaElement.prototype, 'play', 'players', 1, isThanks);
  count(HTMLMediaElement.prototype, 'pause', 'players', -1, isThanks);
}

test('the letter of thanks opens step by step, and its music stays on its page', async ({
  member,
}) => {
  const phone = await member('林汐', { before: (page) => page.addInitScript(countMusic) });
  const { page } = phone;
  const sounds = (loops: number, players = 0) =>
    expect
      .poll(() => page.evaluate(() => Reflect.get(globalThis, 'music')))
      .toEqual({ loops, players });
  const open = () => phone.tap(page.locator('[data-act="thanks"]'));
  await phone.goTo('社区');

  // A phone that cannot take the file apart.
  await page.route('**/thanks-bgm.wav', (route) => route.fulfill({ body: '?' }), { times: 1 });
  await open();
  await sounds(0, 1);
  await phone.tap('返回');
  await sounds(0);

  // Who has left before the file came hears nothing of it.
  const { held, release } = await holdMusic(page);
  await open();
  await held;
  await phone.tap('返回');
  release();
  await open();
  await sounds(1);

  await phone.leave();
  await sounds(0);
  await phone.comeBack();
  await sounds(1);
  await phone.tap('音乐');
  await phone.sees('音乐已关');
  await sounds(1);

  const letter = page.locator('.thanks-scroll');
  const top = () => letter.evaluate((area) => area.scrollTop);
  const lit = page.locator('.thanks-progress .on');
  await expect(page.getByText('继续往下看')).toBeInViewport({ ratio: 1 });
  for (const step of [1, 2, 3]) {
    const before = await top();
    await phone.tap('继续往下看');
    await expect(lit).toHaveCount(step + 1);
    await expect(page.locator(`[data-thanks-step="${step}"]`)).toBeInViewport();
    expect(await top()).toBeGreaterThanOrEqual(before);
  }
  await phone.tap('再看一遍');
  await expect(lit).toHaveCount(1);
  expect(await top()).toBe(0);

  await phone.tap('返回');
  await sounds(0);
});

async function holdMusic(page: Page): Promise<{ held: Promise<void>; release(): void }> {
  let release = (): void => {};
  const until = new Promise<void>((resolve) => {
    release = resolve;
  });
  let asked = (): void => {};
  const held = new Promise<void>((resolve) => {
    asked = resolve;
  });
  await page.route(
    '**/thanks-bgm.wav',
    async (route) => {
      asked();
      await until;
      // The page may have given the request up.
      await route.continue().catch(() => {});
    },
    { times: 1 },
  );
  return { held, release };
}
