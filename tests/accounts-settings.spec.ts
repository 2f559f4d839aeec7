import type { App } from '../src/core/base/app';
import { expect, test } from './fixture';
import { memberNamed } from './members';
import { type Phone, stopClock } from './phone';

function stored(phone: Phone, part: 'settings' | 'me'): Promise<Record<string, unknown>> {
  return phone.page.evaluate((name) => {
    const { G } = globalThis as unknown as {
      G: { Store: { data: Record<string, Record<string, unknown>> } };
    };
    return G.Store.data[name] ?? {};
  }, part);
}

test('switches that were never touched are on, and go off first', async ({ member, server }) => {
  const phone = await member('林汐', { native: true });
  const { page } = phone;
  await phone.act('settings');
  const row = (name: string) => page.getByRole('switch', { name });

  for (const [name, said, key] of [
    ['按钮音效', '按钮音效已关闭', 'sound'],
    ['后台播放', '音频后台播放已关闭', 'audioBg'],
    ['新消息通知', '已关闭通知，后台常驻通知也已停止', 'notify'],
  ] as const) {
    await expect(row(name)).toBeChecked();
    await phone.tap(row(name));
    await phone.sees(said);
    await expect(row(name)).not.toBeChecked();
    expect((await stored(phone, 'settings'))[key]).toBe(false);
  }
  expect(await page.evaluate(() => localStorage.getItem('qnl.sfxOff'))).toBe('1');
  expect((await phone.shell.calls('bindPush')).at(-1)).toEqual(['', server.address]);
  await phone.tap(row('新消息通知'));
  await phone.sees('已开启通知');
  expect((await phone.shell.calls('bindPush')).at(-1)).not.toEqual(['', server.address]);

  await phone.tap(page.getByText('新消息提示音'));
  await phone.tap(page.getByText('三音和弦'));
  await phone.sees('提示音已切换：三音和弦');
  expect(await phone.shell.calls('setMsgSound')).toContainEqual(['chime']);
});

test('notices: the phone is asked once, then its settings help', async ({ member }) => {
  const phone = await member('林汐', { native: true });
  await phone.shell.answer('hasNotifyPermission', false);
  await phone.shell.answer('notifyDiag', '{"permission":false,"service":true,"token":false}');
  await phone.act('settings');
  const permission = phone.page.getByText('系统通知权限');

  await phone.tap(permission);
  await phone.sees('等待系统授权…');
  await phone.sees('未开启，点击前往开启');
  expect(await phone.shell.calls('requestNotifyPermission')).toHaveLength(1);
  await phone.tap(permission);
  await phone.tap('去设置');
  expect(await phone.shell.calls('openNotifySettings')).toHaveLength(1);
  await phone.leave();
  await phone.shell.answer('hasNotifyPermission', true);
  await phone.comeBack();
  await expect(phone.page.getByRole('button', { name: '系统通知权限' })).toContainText('已开启');
  await phone.shell.answer('hasNotifyPermission', false);

  await phone.tap(phone.page.getByText('后台通知状态'));
  await phone.sees('通知权限：未开启，系统会直接丢掉通知');
  await phone.sees('登录令牌：未交给后台服务（重新登录或重开通知）');
  await phone.shell.answer('hasNotifyPermission', true);
  await phone.tap('去开通知权限');
  await phone.sees('通知权限未开 · 后台服务运行中 · 登录令牌未交给服务');
  await phone.tap(permission);
  await phone.sees('已开启系统通知');
});

test('what the server does not take goes back, or is sent again', async ({
  member,
  server,
  faults,
}) => {
  const phone = await member('林汐', { before: (page) => page.clock.install() });
  const { page } = phone;
  await phone.act('settings');

  const times = page.getByRole('switch', { name: '成就获取时间' });
  await expect(times).toBeChecked();
  const path = '/api/profile';
  faults.fail(503, { path, times: 1, error: '现在改不了，过会儿再试' });
  await phone.tap(times);
  await phone.sees('现在改不了，过会儿再试');
  await expect(times).toBeChecked();
  const refuse = faults.hold({ path });
  faults.fail(503, { path, times: 2 });
  let refused = 0;
  const both = page.waitForResponse((reply) => /profile$/.test(reply.url()) && ++refused === 2);
  await phone.tap(times);
  await phone.tap(times);
  refuse();
  await both;
  await phone.catchesUp();
  await expect(times).toBeChecked();
  await phone.tap(times);
  await phone.sees('别人将看不到你的成就获取时间');
  await expect(times).not.toBeChecked();

  const back = faults.cut({ path: '/api/mbti/show' });
  await phone.tap(page.getByText('在个人主页展示 MBTI'));
  await phone.sees('隐私设置已在本机保存，服务器同步失败，稍后会自动重试');
  back();
  await page.clock.runFor(61_000);
  await expect
    .poll(() => server.requests.filter((one) => one.what === 'POST /api/mbti/show'))
    .toContainEqual({ what: 'POST /api/mbti/show', body: { show: false } });
});

test('a member asks for a mark, gets it and gives it back', async ({ member, server, faults }) => {
  const phone = await member('林汐');
  const { page } = phone;
  await phone.act('verify');
  await phone.tap('开始申请');
  await phone.tap('官方账号');
  await phone.write('说明你的作品方向、更新频率，以及可供核对的公开账号', '  画水五个  ');
  await phone.tap('提交');
  await phone.sees('请简要说明申请理由');
  await phone.write('申请理由', '画水已经五年');
  await phone.tap('提交');
  await phone.sees('申请官方账号必须填写官方申请口令');
  // Who looks something up elsewhere goes on where they were.
  await phone.tap('返回');
  await phone.act('verify');
  await phone.tap('开始申请');
  await expect(page.getByLabel('申请理由')).toHaveValue('画水已经五年');
  await phone.write('官方申请口令', '听潮');
  faults.fail(503, { path: '/api/verify', times: 1, error: '现在交不了，过会儿再试' });
  await phone.tap('提交');
  await phone.sees('现在交不了，过会儿再试');
  await phone.write('申请理由', '画水已经五年了');
  await phone.tap(page.getByText('黄V · 个人认证'));
  await expect(page.getByLabel('官方申请口令')).toBeHidden();
  await phone.tap('用户代表');
  await phone.write('代表任命公告、社区主页或可核对的公开链接', 'https://example.com/a');
  const refuse = faults.hold({ path: '/api/verify' });
  faults.fail(503, { path: '/api/verify', times: 1 });
  await phone.tap('提交');
  await phone.tap('返回');
  refuse();
  await phone.sees('服务器繁忙，请稍后重试');
  await phone.act('verify');
  await phone.tap('开始申请');
  await expect(page.getByLabel('申请理由')).toHaveValue('画水已经五年了');
  const answer = faults.hold({ path: '/api/verify' });
  await phone.tap('提交');
  await phone.tap('提交');
  answer();
  await phone.sees('申请已提交，审核结果会发到站内邮箱');
  expect(server.requests.filter((one) => one.what === 'POST /api/verify').slice(2)).toEqual([
    {
      what: 'POST /api/verify',
      body: {
        reason: '画水已经五年了',
        link: 'https://example.com/a',
        vType: 'yellow',
        vSub: '用户代表',
        code: '',
      },
    },
  ]);

  const linxi = memberNamed(server, '林汐');
  Object.assign(linxi, { vType: 'yellow', vSub: '用户代表' });
  await page.reload();
  await phone.act('verify');
  await phone.sees('个人认证（黄V） · 用户代表');
  await phone.tap('撤销认证');
  await phone.tap('确认撤销');
  await phone.sees('申请认证');
  expect(linxi.vType).toBe('');
});

test('clearing the phone keeps the account and its favourites, and the server fills it again', async ({
  member,
  server,
}) => {
  const phone = await member('林汐');
  const moon = phone.page.locator('.post', { hasText: '收官那晚的月亮' });
  await phone.goTo('社区');
  await phone.tap(moon.getByLabel('更多'));
  await phone.tap('收藏');
  await phone.sees('今天还没签到');
  // On another phone.
  await server.as('林汐').ask('POST', '/api/checkin');
  await expect.poll(() => stored(phone, 'me')).toMatchObject({ name: '林汐', xp: 3260 });
  await phone.page.evaluate(() => {
    const { G } = globalThis as unknown as { G: { Store: { data: { chats: unknown[] } } } };
    G.Store.data.chats = [];
  });
  await phone.act('clear-data');
  await phone.tap('清理');
  await phone.sees('已清理');
  await expect.poll(() => stored(phone, 'me')).toMatchObject({ name: '林汐', xp: 3265 });
  await expect
    .poll(() =>
      phone.page.evaluate(() => {
        const { G } = globalThis as unknown as { G: { Store: { data: { chats: unknown[] } } } };
        return G.Store.data.chats.length;
      }),
    )
    .toBeGreaterThan(0);
  await phone.goTo('社区');
  await phone.sees('今天已签到');
  await phone.act('favorites');
  await expect(moon).toBeVisible();
});

test('a field says what is missing, and what is said afterwards covers no control', async ({
  member,
}) => {
  const phone = await member('林汐', { before: (page) => page.clock.install() });
  await phone.page.setViewportSize({ width: 360, height: 640 });
  await phone.goTo('我的');
  await phone.tap('设置');
  await phone.tap(phone.page.locator('[data-act="feedback"]'));
  await phone.tap('提交');
  await phone.sees('写点什么再提交');
  const field = phone.page.locator('.dialog-input');
  await expect(field).toBeFocused();
  const before = await field.evaluate((element) => element.clientHeight);
  await field.fill('发帖时相册选不了第二张图片。'.repeat(6));
  await expect(phone.page.getByText('写点什么再提交')).toBeHidden();
  expect(await field.evaluate((element) => element.clientHeight)).toBeGreaterThan(before);

  await phone.tap('提交');
  const toast = phone.page.locator('.toast.show');
  await expect(toast).toHaveText('已提交，官方团队会看到');
  const covered = () =>
    toast.evaluate((line) => {
      const { top, bottom } = line.getBoundingClientRect();
      const buttons = [...document.querySelectorAll('.set-page .switch, .dialog.show button')];
      return buttons.filter((button) => {
        const place = button.getBoundingClientRect();
        return place.top < bottom && place.bottom > top;
      }).length;
    });
  expect(await covered()).toBe(0);

  // Nor does it cover a dialog that opens a moment later. The clock stands, so that it does not go by itself.
  await stopClock(phone);
  for (const lines of [2, 6, 10, 14, 18]) {
    await phone.page.evaluate((desc) => {
      const { G } = globalThis as unknown as { G: App };
      G.toast?.('已经说过的话');
      G.app?.openDialog({ title: '还有一件事', desc });
    }, '一行\n'.repeat(lines));
    await phone.page.clock.runFor(600);
    expect(await covered(), `${lines} lines`).toBe(0);
  }
});
