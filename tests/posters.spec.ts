import type { App } from '../src/core/base/app';
import { expect, test } from './fixture';

test('a poster is drawn once, saved as a picture, and goes with its link', async ({ member }) => {
  const phone = await member('林汐', { native: true });
  const { page, tap, sees } = phone;
  await phone.act('make-poster');
  await phone.act('make-poster');
  await sees('迎新邀请图');
  const poster = page.getByAltText('岚汐分享图');
  await expect(poster).toHaveCount(1);
  expect(
    await poster.evaluate((image: HTMLImageElement) => [image.naturalWidth, image.naturalHeight]),
  ).toEqual([1080, 1440]);

  await tap('保存图片');
  const [saved] = await phone.shell.calls('saveImage');
  expect(saved?.[0]).toBe(await poster.getAttribute('src'));
  await tap('复制链接');
  const code = await page.evaluate(
    () => (globalThis as unknown as { G: Required<App> }).G.Store.get().me.inviteCode,
  );
  expect(code).toBeTruthy();
  const [copied] = await phone.shell.calls('copy');
  expect(copied?.[0]).toMatch(new RegExp(`/\\?invite=${code}$`));
  await tap('关闭');
  await expect(poster).toHaveCount(0);

  await phone.act('support-recommend');
  await sees('推荐 App 宣传图');
  await tap('复制链接');
  expect((await phone.shell.calls('copy'))[1]?.[0]).not.toContain('invite');
});
