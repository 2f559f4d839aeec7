import { expect, test } from './fixture';
import { forgetNewer } from './old-phone';

const PROFILE = { path: '/api/profile', method: 'POST' };

test('a member writes who they are, loses no word of it, and others see it', async ({
  member,
  faults,
  server,
}) => {
  const phone = await member('林汐');
  const { page, tap, sees } = phone;
  const name = page.locator('#editName');
  const bio = page.locator('#editBio');
  await phone.goTo('我的');
  await tap('更换头像与资料');

  await name.fill('');
  await tap('保存');
  await sees('用户名不能为空');
  await name.fill('林间潮汐');
  await bio.fill('写词，');
  await tap('加粗');
  await page.keyboard.type('也写信');
  await tap('加粗');
  await page.keyboard.press('Enter');
  await page.keyboard.type('1 < 2');

  // Choices hold at once and paint the page anew, news of the account too.
  await tap('雾蓝');
  await sees('名称颜色已更新');
  await tap('男');
  await expect(page.getByLabel(/在个人主页展示性别/)).toBeChecked();
  await server.as('阿檀的猫').post('换个页面看看');
  await expect(name).toHaveValue('林间潮汐');
  await expect(bio.locator('b')).toContainText('也写信');
  await expect(bio).toContainText('1 < 2');

  faults.fail(403, { ...PROFILE, error: '本周改名次数已用完', times: 1 });
  await tap('保存');
  await sees('本周改名次数已用完');
  await expect(name).toHaveValue('林间潮汐');
  await tap('保存');
  await sees('已保存');
  const head = page.locator('.profile-hero');
  await expect(head.locator('.hero-name > b')).toHaveText('林间潮汐');
  await expect(head.locator('.hero-name > b')).toHaveCSS('color', 'rgb(189, 211, 255)');
  await expect(head.locator('.hero-bio b')).toHaveText('也写信');
  await expect(head.locator('.hero-bio')).toContainText('1 < 2');

  const cat = await member('阿檀的猫');
  await cat.openChat('林间潮汐');
  await cat.tap('更多');
  await cat.tap('查看资料');
  await expect(cat.page.locator('.hero-bio b')).toHaveText('也写信');
  await expect(cat.page.locator('.hero-gender')).toHaveAttribute('aria-label', '男');
});

test('a birthday is given once, by the calendar that the member keeps', async ({ member }) => {
  const phone = await member('小满未满');
  const { page, tap, sees } = phone;
  const calendar = page.getByLabel('生日历法');
  const year = page.getByLabel('出生年份（可不填）');
  const month = page.getByLabel('月份');
  const day = page.getByLabel('日期');
  await phone.goTo('我的');
  await tap('更换头像与资料');
  await month.selectOption('2 月');
  await day.selectOption('29 日');
  await sees('将登记：2月29日 · 公历（保存后仍按北京时间判断生日当天）');
  // Its first digits are no year yet, and take no day away.
  await year.pressSequentially('20');
  await expect(day).toHaveValue('29');
  await year.pressSequentially('23');
  await expect(day).toHaveValue('');
  await tap('保存');
  await sees('生日请同时选择月份和日期');

  await calendar.selectOption('农历生日');
  await month.selectOption('腊月');
  await day.selectOption('廿三');
  await tap(page.locator('#editBio'));
  await page.keyboard.type('刚来');
  await page.keyboard.press('Enter');
  await page.keyboard.type('多多关照');
  await tap('保存');
  await sees('LV1 简介最多 1 行，已保留前 1 行');
  await expect(page.locator('.profile-hero')).toContainText('农历腊月廿三');
  await tap('更换头像与资料');
  await expect(month).toBeDisabled();
  await expect(month).toHaveValue('12');
  await page.getByLabel(/让其他人看见我的生日/).uncheck();
  await sees('当前：农历腊月廿三 · 农历 · 已隐藏');
});

test('words are pasted once, however often the editor has been open', async ({ member }) => {
  const phone = await member('林汐', { before: (page) => page.addInitScript(forgetNewer) });
  const bio = phone.page.locator('#editBio');
  await phone.goTo('我的');
  await phone.tap('更换头像与资料');
  await phone.tap('返回');
  await phone.tap('更换头像与资料');
  await bio.fill('');
  await bio.evaluate((field) => {
    const clipboardData = new DataTransfer();
    clipboardData.setData('text/plain', '写词');
    field.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }));
  });
  await expect(bio).toHaveText('写词');

  // Only then it says again what it is for.
  await phone.page.keyboard.press('Control+A');
  await phone.page.keyboard.press('Backspace');
  await expect(phone.page.locator('#editBio:empty')).toHaveCount(1);

  // The page is painted anew while nobody types: marks still go where the caret was.
  await bio.fill('写词，');
  await phone.tap('雾蓝');
  await phone.sees('名称颜色已更新');
  await phone.tap('加粗');
  await phone.page.keyboard.type('也写信');
  await expect(bio).toHaveText(/^写词，.?也写信$/);
});
