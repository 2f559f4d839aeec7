/*
 * Takes members through the security centre: a mute with its appeal, and the binding of an e-mail.
 * The tests act on the phone's screen and on the server's world in turn, so an operator's decision
 * has to show on a page that is already open. The helpers at the end open the centre, draw a
 * picture file inside the phone's browser and read the true width of a preview.
 */
import type { Locator } from '@playwright/test';
import { answerAppeal, decide } from '../standin/operator';
import { expect, test } from './fixture';
import { memberNamed } from './members';
import type { Chosen, Phone } from './phone';

const REASON = '那张海报是官方发的，我只是转发。';

test('an appeal survives a dead network, a restart and a lost answer', async ({
  member,
  server,
  faults,
}) => {
  const phone = await member('林汐');
  const linxi = memberNamed(server, '林汐');
  await openCentre(phone);
  await phone.sees('当前没有处罚限制，账号功能正常。');

  decide(server.world, 'mute7', { uid: linxi.uid });
  await phone.tap('我知道了');
  await phone.sees('账号当前处于禁言状态');
  await expect(phone.page.locator('#secScoreNum')).toHaveText('90');

  await phone.tap('发起申诉');
  // Six characters between two spaces: the raw length is 8, so only a count of the trimmed text
  // turns this down.
  await phone.write('申诉说明（至少 8 个字）', ' 我没有违规呀 ');
  await phone.tap('提交申诉');
  await phone.sees('请至少填写 8 个字的申诉说明。');
  await phone.tap('取消');
  const reason = phone.page.locator('#secAppealText');
  // Cancelling drops the draft. The field has to be gone first, or the next check could read the
  // sheet that is still closing.
  await expect(reason).toHaveCount(0);
  await phone.tap('发起申诉');
  await expect(reason).toHaveValue('');
  await reason.fill(REASON);
  await phone.write('文字材料', '11 月 25 日晚');
  const upload = phone.page.locator('#secAppealFile');
  await phone.choose(upload, await picture(phone, 2000, 1000));
  await phone.sees('图片已上传');
  const preview = phone.page.getByAltText('申诉图片预览');
  expect(await widthOf(preview)).toBe(1280);
  // One that cannot be read does not leave the one before in the appeal.
  const damaged = { name: 'a.png', mimeType: 'image/png', buffer: Buffer.from('half a picture') };
  await phone.choose(upload, damaged);
  await phone.sees('图片读取失败，请换一张');
  // Whoever only turns away comes back to their words.
  await phone.page.locator('.mask.show').tap({ position: { x: 10, y: 10 } });
  await expect(reason).toHaveCount(0);
  await phone.tap('发起申诉');
  await phone.sees('未选择图片');
  await phone.choose(upload, await picture(phone, 1080, 18_756));
  await phone.sees('图片已上传');
  // If the longer side were held to 1280 here too, the width would be 1080 × 1280 / 18,756, about
  // 74 pixels, too narrow to read.
  expect(await widthOf(preview), 'the screenshot of a whole talk can be read').toBe(427);

  const restore = faults.cut({ path: '/api/security/appeal', method: 'POST' });
  await phone.tap('提交申诉');
  await phone.sees(/网络/);
  restore();

  // After the reload nothing is left in the page's memory, so text and picture must come from what
  // the phone has stored.
  await phone.page.reload();
  await phone.tap('我知道了');
  await openCentre(phone);
  await phone.tap('发起申诉');
  await expect(reason).toHaveValue(REASON);
  await expect(preview).toBeVisible();
  // This time the appeal arrives and only its answer is lost. The next press therefore repeats one
  // that the server already has: it must be refused, and just one report may exist.
  faults.loseReply({ path: '/api/security/appeal', method: 'POST', times: 1 });
  await phone.tap('提交申诉');
  await phone.sees(/网络/);
  await phone.tap('提交申诉');
  await phone.sees('暂时无法提交');
  await phone.tap('我知道了');
  await phone.sees('审核中，请勿重复提交');
  const [filed, ...more] = server.world.reports.filter((one) => one.type === 'appeal-mute');
  expect(filed).toMatchObject({
    content: REASON,
    detail: expect.stringMatching(/^11 月 25 日晚\n\/media\/\S+$/),
  });
  expect(more).toEqual([]);

  answerAppeal(server.world, linxi, 'mute', true);
  await phone.sees('上次申诉已通过，对应限制已解除。');
  await phone.sees('当前账号状态正常');
  await expect(phone.page.locator('#secScoreNum')).toHaveText('100');
});

test('a security e-mail raises the score, and the community shows how it is kept clean', async ({
  member,
}) => {
  const phone = await member('小满未满');
  await openCentre(phone);
  await phone.sees('未绑定安全邮箱 -10。处罚满 180 天会自动移出计分，申诉通过可立即恢复对应分数。');
  await phone.tap(phone.page.locator('[data-act="security-email"]'));
  // A last part of one letter is refused. The second try shows that the capital X is kept as
  // typed.
  await phone.write('安全验证邮箱', 'Xiaoman@example.c');
  await phone.tap('保存');
  await phone.sees('邮箱格式不正确，请检查后重试');
  await phone.write('安全验证邮箱', 'Xiaoman@example.com');
  await phone.tap('保存');
  await phone.sees('已绑定：Xiaoman@example.com，安全分不扣分');
  await expect(phone.page.locator('#secScoreNum')).toHaveText('100');

  await phone.tap(phone.page.locator('[data-act="clean-page"]'));
  await expect(phone.page.locator('[data-secstat="registerBlocks"]')).toHaveText('1284');
  await phone.tap(phone.page.locator('.clean-acts').getByText('返回社区'));
  await phone.sees('社区');
});

async function openCentre(phone: Phone): Promise<void> {
  await phone.goTo('我的');
  await phone.tap(phone.page.locator('[data-act="security"]'));
}

/**
 * Asks for the picture's own pixels; its size on the screen depends on the layout.
 */
function widthOf(picture: Locator): Promise<number> {
  return picture.evaluate((image: HTMLImageElement) => image.naturalWidth);
}

/** A drawing of this size, as a file of the phone. */
async function picture(phone: Phone, width: number, height: number): Promise<Chosen> {
  const address = await phone.page.evaluate(
    ([w, h]) => {
      const canvas = document.createElement('canvas');
      Object.assign(canvas, { width: w, height: h });
      return canvas.toDataURL('image/png');
    },
    [width, height] as const,
  );
  // The file is what follows the comma of the data URL, in base64.
  const buffer = Buffer.from(address.split(',')[1] ?? '', 'base64');
  return { name: 'evidence.png', mimeType: 'image/png', buffer };
}
