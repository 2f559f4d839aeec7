import { expect, test } from './fixture';
import type { Phone } from './phone';

const text = ({ page }: Phone) => page.locator('.rules-page .scroll');
const tab = ({ page }: Phone, name: string) => page.getByRole('tab', { name });
const end = ({ page }: Phone) => page.locator('.policy-doc .contact');
const place = (phone: Phone) => text(phone).evaluate((area) => Math.round(area.scrollTop));

async function readTo(phone: Phone, top: number): Promise<void> {
  await expect(end(phone)).toBeAttached();
  await text(phone).evaluate((area, to) => {
    area.scrollTop = to;
  }, top);
}

test('each policy keeps the place of its reader; a link to it leads to its top', async ({
  visitor,
}) => {
  const phone = await visitor();
  await phone.tap('《用户协议》');
  await readTo(phone, 1700);
  await phone.tap(tab(phone, '社区规范'));
  await readTo(phone, 900);
  await phone.tap(tab(phone, '用户协议'));
  await expect.poll(() => place(phone)).toBe(1700);

  await phone.tap('《社区规范》');
  await phone.sees('适用于 App 内全部互动场景');
  await expect(tab(phone, '社区规范')).toBeInViewport({ ratio: 1 });
  expect(await place(phone)).toBe(0);
});

test('texts that do not come say so, and are there when the reader enters again', async ({
  visitor,
}) => {
  let isDown = true;
  const phone = await visitor({
    before: (page) =>
      page.route(/documents\.js/, (route) => (isDown ? route.abort() : route.continue())),
  });
  await phone.tap('《隐私政策》');
  const failure = '政策内容加载失败，请退出后重新进入，或前往官网 quenlo.example 查看。';
  await phone.sees(failure);
  await phone.tap(tab(phone, '支持政策'));
  await expect(tab(phone, '支持政策')).toHaveAttribute('aria-selected', 'true');
  await phone.sees(failure);

  isDown = false;
  await expect(async () => {
    await phone.tap('返回');
    await phone.tap('《隐私政策》');
    await expect(end(phone)).toBeAttached({ timeout: 500 });
  }).toPass();
});

test('every policy fits the smallest phone', async ({ visitor }) => {
  const phone = await visitor({
    before: (page) => page.setViewportSize({ width: 320, height: 640 }),
  });
  await phone.tap('《用户协议》');
  const tabs = phone.page.getByRole('tab');
  await expect(tabs).toHaveCount(6);
  for (const one of await tabs.all()) {
    await one.tap();
    await expect(end(phone)).toBeAttached();
    const overhang = await text(phone).evaluate((area) => area.scrollWidth - area.clientWidth);
    expect(overhang, await one.innerText()).toBe(0);
  }
});
