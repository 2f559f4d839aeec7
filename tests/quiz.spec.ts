import type { Locator, Page } from '@playwright/test';
import { DAY } from '../src/core/base/time';
import { BANK } from '../standin/quiz/bank';
import { expect, test } from './fixture';
import { signIn } from './members';
import { type Phone, stopClock } from './phone';

/** Her day and its runs end at midnight, which no test may meet on its way. */
const NOON = Date.parse('2026-12-05T12:00:00+08:00');
const withClock = { before: (page: Page) => page.clock.install({ time: NOON }) };

test.beforeEach(({ server }) => {
  const started = Date.now();
  server.world.now = () => NOON + Date.now() - started;
});

async function openQuiz({ act, sees }: Phone): Promise<void> {
  await sees('消息');
  await act('quiz-open');
}

/** The right option of the question on the screen, or one that is wrong. */
async function option({ page, sees }: Phone, number: number, isRight = true): Promise<Locator> {
  await sees(`第 ${number} 题`);
  const question = await page.locator('.qz-question p').innerText();
  const right = BANK.find(({ q }) => q === question)?.right;
  const options = page.locator('.qz-opt');
  const words = await options.evaluateAll((all) => all.map((one) => one.lastChild?.nodeValue));
  return options.nth((words.indexOf(right) + (isRight ? 0 : 1)) % words.length);
}

/** Gives a wrong answer, and returns what is said of it before the result comes. */
async function lose(phone: Phone, number: number): Promise<string> {
  const wrong = await option(phone, number, false);
  await stopClock(phone);
  await phone.tap(wrong);
  await phone.sees('答错了 · 答题结束');
  const said = await phone.page.locator('.qz-feedback').innerText();
  await phone.page.clock.resume();
  return said;
}

const DAY_OVER = '今天的挑战到此结束，明天再来。';

for (const countsOpenRuns of [true, false]) {
  test(`an invitation that was opened before the sign-in gives both friends one more run, which counts ${countsOpenRuns ? 'from its beginning' : 'once it has ended'}`, async ({
    member,
    visitor,
    server,
    faults,
  }) => {
    server.world.countsOpenRuns = countsOpenRuns;
    const linxi = await member('林汐', withClock);
    await openQuiz(linxi);
    await linxi.tap('生成邀请链接');
    const link = await linxi.page.locator('.qz-card .qz-link-field').inputValue();
    await linxi.tap('稍后再发');
    await linxi.page.evaluate((token) => {
      (globalThis as unknown as { QNL_OPEN_QUIZ(token: string): void }).QNL_OPEN_QUIZ(token);
    }, link.split('quiz_invite=')[1] ?? '');
    await expect(linxi.page.getByText('这是你自己生成的邀请链接')).toBeInViewport();
    await linxi.tap('开始挑战');
    await linxi.tap(await option(linxi, 1));
    expect(await lose(linxi, 2)).toContain(DAY_OVER);
    await linxi.sees('本轮已结束，今天次数已用完');
    await linxi.tap('查看本轮作答与解析');
    await expect(linxi.page.locator('.qz-item')).toHaveCount(2);
    await linxi.tap('回到结果');

    const friend = await visitor({ ...withClock, at: new URL(link).hash });
    await friend.sees('你收到了一份答题邀请');
    await friend.tap('去登录');
    const [, cat] = server.testMembers;
    const arrives = faults.hold({ path: '/api/quiz/invite/accept' });
    await signIn(friend, cat?.code ?? '', cat?.pass ?? '');
    // The policies come before the good news, and the quiz takes their place from nobody.
    await friend.tap('我知道了');
    arrives();
    await friend.sees('你和林汐各增加了 1 次答题机会');
    await friend.tap('知道了');
    // Whoever has another run left is not told that this was the last.
    await friend.tap('开始挑战');
    await friend.sees('第 1 题');
    await friend.tap('返回');
    await friend.sees('确认退出后本轮立即结束，不能退出后再续答。');
    await friend.tap('继续答题');
    expect(await lose(friend, 1)).not.toContain(DAY_OVER);

    await linxi.page.clock.runFor(5000);
    await linxi.sees('你和阿檀的猫各增加了 1 次答题机会');
    await linxi.tap('知道了');
    await linxi.tap('再答一次');
    await linxi.tap(await option(linxi, 1));
    await linxi.sees('第 2 题 · 目前答对 1 题');
    await linxi.tap('返回');
    await linxi.sees('确认退出后本轮立即结束，今天不能重新开始，也不能退出后再续答。');
  });
}

test('on a bad line a run, an answer and the time for it count once', async ({
  member,
  server,
  faults,
}) => {
  const phone = await member('林汐', withClock);
  const { page, sees } = phone;
  const sent = (what: string) => server.requests.filter((one) => one.what === what).length;
  await openQuiz(phone);
  faults.loseReply({ path: '/api/quiz/start', times: 1 });
  await phone.tap('开始挑战');
  const right = await option(phone, 1);
  expect(sent('POST /api/quiz/start')).toBe(2);
  // The phone sets its clock by the network, and back again.
  const left = page.locator('#qzTimer');
  for (const wrong of [600_000, -600_000]) {
    await page.clock.setSystemTime(NOON + wrong);
    await page.clock.runFor(200);
    await expect(left).toHaveText(/^(\d|1[0-5])$/);
  }

  faults.loseReply({ path: '/api/quiz/answer', times: 1 });
  // Two fingers at once.
  await right.evaluate((button: HTMLElement) => {
    button.click();
    for (const other of document.querySelectorAll<HTMLElement>('.qz-opt')) other.click();
  });
  await sees('第 2 题 · 目前答对 1 题');
  expect(sent('POST /api/quiz/answer')).toBe(2);
  // The whole class plays behind one address, and a gateway limits that.
  faults.fail(429, { path: '/api/quiz/answer', times: 1 });
  await phone.tap(await option(phone, 2));
  await sees('第 3 题 · 目前答对 2 题');

  // The way out is a question, and the time goes on beneath it.
  await phone.tap('返回');
  await sees('目前答对 2 题，已作答 2 题。');
  await sees('确认退出后本轮立即结束，今天不能重新开始，也不能退出后再续答。');
  await phone.tap('继续答题');
  await phone.leave();
  await page.clock.fastForward(20_000);
  await phone.comeBack();
  await sees('时间到 · 答题结束');
  await sees('超时 · 今日挑战结束 · 明天再来');
  await phone.tap('返回');
  await openQuiz(phone);
  await sees('本轮已结束，今天次数已用完');

  // A new day begins while she reads how it went.
  server.world.now = () => NOON + DAY;
  await expect(async () => {
    await page.clock.runFor(20_000);
    await expect(page.getByText('再答一次')).toBeVisible({ timeout: 500 });
  }).toPass();
  await expect(page.locator('.qz-score')).toHaveText('2题答对');
  await expect(page.locator('.qz-badge')).toHaveText('超时 · 今日挑战结束');
});

test('an answer that was given in a tunnel arrives behind it', async ({ member }) => {
  const phone = await member('林汐', withClock);
  await openQuiz(phone);
  await phone.tap('开始挑战');
  const right = await option(phone, 1);
  await phone.page.context().setOffline(true);
  await phone.tap(right);
  await phone.sees('没有网络，恢复后会自动送出答案');
  await phone.page.context().setOffline(false);
  await phone.sees('第 2 题 · 目前答对 1 题');
});

test('an answer on its way when the app ends counts, and a run is settled once', async ({
  member,
  server,
  faults,
}) => {
  const abandon = { path: '/api/quiz/abandon', times: 1 };
  const settled = () => server.requests.filter(({ what }) => what.endsWith('abandon')).length;
  const phone = await member('林汐', withClock);
  await openQuiz(phone);
  await phone.tap('开始挑战');
  const right = await option(phone, 1);
  faults.keepReply({ path: '/api/quiz/answer', times: 1 });
  await right.tap();
  const state = () => server.as('林汐').ask('GET', '/api/quiz/state');
  await expect.poll(state).toMatchObject({ attempt: { answered: 1 } });
  await phone.page.reload();
  faults.loseReply(abandon);
  await openQuiz(phone);
  await phone.sees('中途退出 · 按错误结算 · 明天再来');
  await expect(phone.page.locator('.qz-score')).toHaveText('1题答对');
  expect(settled()).toBe(2);

  const cat = await member('阿檀的猫', withClock);
  await openQuiz(cat);
  await cat.tap('开始挑战');
  await cat.sees('第 1 题');
  await cat.tap('返回');
  faults.cut(abandon);
  await cat.page.getByText('确认退出并结算').evaluate((button: HTMLElement) => {
    for (let i = 0; i < 3; i++) button.click();
  });
  await cat.sees('中途退出 · 按错误结算 · 明天再来');
  expect(settled()).toBe(4);
});

test('a late answer does not bring back a run that was left', async ({ member, faults }) => {
  const phone = await member('阿檀的猫', { ...withClock, native: true });
  await openQuiz(phone);
  await phone.tap('开始挑战');
  const arrives = faults.hold({ path: '/api/quiz/answer' });
  await phone.tap(await option(phone, 1));
  await phone.sees('已选择，正在判定…');
  expect(await phone.shell.back()).toBe(true);
  const settles = faults.hold({ path: '/api/quiz/abandon' });
  await phone.tap('确认退出并结算');
  await expect(phone.page.getByText('继续答题'), 'the run is given up').toBeDisabled();
  settles();
  await phone.sees('中途退出 · 按错误结算 · 明天再来');
  const answered = phone.page.waitForResponse(/quiz\/answer/);
  arrives();
  await answered;
  await phone.tap('分享成果');
  await phone.tap('保存到相册');
  const [[picture] = []] = await phone.shell.calls('saveImage');
  expect(String(picture)).toMatch(/^data:image\/png;base64,/);
  await phone.tap('回到结果');
  await expect(phone.page.locator('.qz-score')).toBeVisible();

  // A day without the name of its run cannot be shown, but must not be asked for for ever.
  expect(await phone.shell.back()).toBe(true);
  let asked = 0;
  await phone.page.route('**/api/quiz/state', (route) => {
    asked++;
    return route.fulfill({ json: { open: true, today: { done: true } } });
  });
  await openQuiz(phone);
  await phone.sees('加载失败');
  expect(asked).toBe(2);
});
