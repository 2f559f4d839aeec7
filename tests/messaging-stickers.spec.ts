import { writeFile } from 'node:fs/promises';
import { expect, test } from './fixture';
import { signIn } from './members';
import { UNREADABLE } from './phone';

test('emoji go where the caret is, stickers are sent, reported and added', async ({
  server,
  member,
  faults,
}) => {
  const heal = faults.fail(500, { path: '/api/stickers' });
  const phone = await member('林汐');
  const { page } = phone;
  await phone.openChat('阿檀的猫');
  const field = page.locator('#chatInput');
  await field.tap();
  await page.keyboard.type('好听');
  await page.keyboard.press('ArrowLeft');
  await phone.tap('表情');
  await phone.tap('🎵');
  await expect(field).toBeFocused();
  await page.keyboard.type('很');
  await expect(field.locator('img')).toHaveAttribute('alt', '🎵');
  await expect(field).toHaveText('好很听');

  const openPack = async () => {
    await phone.tap('表情');
    await phone.tap(page.locator('.sticker-sheet.show').getByText('表情包'));
  };
  const sent = page.locator('.mine .msg-sticker-card');
  const sticker = page.getByRole('button', { name: '来了来了' });
  await openPack();
  await phone.sees('表情没有加载出来');
  heal();
  await phone.tap('表情包');
  const asked = page.waitForEvent('dialog');
  const finger = await phone.touch(sticker);
  const question = await asked;
  expect(question.message()).toBe('举报表情「来了来了」\n请填写原因（如：不适宜、侵权、恶心）');
  await question.accept('侵权');
  await finger.lift();
  await phone.sees('举报已提交，管理员会复核');
  await expect(sent).toHaveCount(0);
  await phone.tapTwice(sticker);
  await expect(sent).toHaveCount(1);

  await openPack();
  await phone.tap('上传表情包');
  const choose = async (size: number) => {
    const chooser = page.waitForEvent('filechooser');
    await phone.tap('选择图片');
    const path = test.info().outputPath('晃来晃去.GIF');
    await writeFile(path, Buffer.alloc(size, 'GIF89a'));
    await (await chooser).setFiles(path);
  };
  await choose(13 * 1024 * 1024);
  await phone.sees('表情图片不能超过 12MB');
  await openPack();
  await phone.tap('上传表情包');
  await phone.choose('选择图片', UNREADABLE);
  await phone.sees('图片读取失败，请换一张');
  await openPack();
  await phone.tap('上传表情包');
  await choose(600);
  await phone.sees('已提交审核，通过后会出现在公共表情池');
  expect(server.world.stickers.at(-1)).toMatchObject({ name: '晃来晃去', animated: true });
  await openPack();
  await phone.sees('我的审核中 · 1');

  // Nor does one go out in the name of the next member.
  await phone.tap('上传表情包');
  const letGo = faults.hold({ path: '/api/media/upload' });
  const uploaded = page.waitForResponse('**/api/media/upload');
  await choose(600);
  await phone.sees('正在上传表情…');
  await phone.act('logout');
  await phone.tap('退出');
  await signIn(phone, '205917', 'yunxiu26');
  await phone.sees('欢迎回来，阿檀的猫');
  letGo();
  await uploaded;
  await phone.catchesUp();
  expect(server.requests.filter(({ what }) => what === 'POST /api/stickers')).toHaveLength(1);
});
