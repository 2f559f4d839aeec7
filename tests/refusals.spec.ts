import { expect, test } from './fixture';
import { signIn } from './members';
import type { Phone } from './phone';

/** Said beside the field, and not only in passing. */
const refusal = ({ page }: Phone, words: string) =>
  expect(page.locator('.objection').getByText(words)).toBeVisible();

test('what the server refuses about a field is said beside that field', async ({
  visitor,
  member,
}) => {
  const newcomer = await visitor();
  await signIn(newcomer, '382104', 'wrong-pass');
  await refusal(newcomer, '编号、用户名或口令不对');
  await newcomer.tap('注册');
  await newcomer.write('留空则使用「汐汐 + 编号」', '林汐');
  await newcomer.write('6 - 20 位，建议字母加数字', 'good-pass');
  await newcomer.page.getByLabel('我已阅读并同意').check();
  await newcomer.tap('创建账号');
  await refusal(newcomer, '该用户名已被使用，请更换');
  await expect(newcomer.page.locator('#authName')).toBeFocused();

  const phone = await member('林汐');
  await phone.goTo('我的');
  await phone.tap('更换头像与资料');
  await phone.page.locator('#editName').fill('阿檀的猫');
  await phone.tap('保存');
  await refusal(phone, '该用户名已被使用，请更换');
  await phone.act('change-pass');
  await phone.write('旧口令', 'not-my-pass');
  await phone.write('新口令', 'second-secret');
  await phone.write('确认新口令', 'second-secret');
  await phone.tap('保存并生效');
  await refusal(phone, '原口令不对');
  await expect(phone.page.locator('#pwOld')).toBeFocused();
});

test('a dialog keeps its words until the server has taken them', async ({ member, faults }) => {
  const phone = await member('林汐', { native: true });
  const field = phone.page.locator('.dialog-input');
  await phone.act('feedback');
  // Whoever only turns away comes back to them.
  await field.fill('相册');
  await phone.page.locator('.mask.show').tap({ position: { x: 10, y: 10 } });
  await expect(field).toHaveCount(0);
  await phone.act('feedback');
  await expect(field).toHaveValue('相册');
  await field.fill('相册选不');
  expect(await phone.shell.back()).toBe(true);
  await expect(field).toHaveCount(0);
  await phone.act('feedback');
  await expect(field).toHaveValue('相册选不');
  await field.fill('相册选不了');
  // The phone ends the app in the middle of it.
  await phone.page.reload();
  await phone.sees('消息');
  await phone.act('feedback');
  await expect(field).toHaveValue('相册选不了');
  // Whoever takes them back means it, also after the app was away.
  await phone.tap('取消');
  await expect(field).toHaveCount(0);
  await phone.act('feedback');
  await expect(field).toHaveValue('');
  await field.fill('相册选不了');
  faults.fail(500, { path: '/api/support', times: 1 });
  await phone.tap('提交');
  await phone.sees('服务器繁忙，请稍后重试');
  await expect(field).toHaveValue('相册选不了');
  const answer = faults.hold({ path: '/api/support' });
  await phone.tap('提交');
  await expect(phone.page.locator('.dlg-ok')).toBeDisabled();
  await expect(phone.page.locator('.dlg-cancel')).toBeDisabled();
  await field.fill('视频也选不了');
  answer();
  await phone.sees('已提交，官方团队会看到');
  await expect(field).toHaveCount(0);
  await phone.act('feedback');
  await expect(field).toHaveValue('视频也选不了');
  await phone.tap('提交');
  await expect(field).toHaveCount(0);
  await phone.act('feedback');
  await expect(field).toHaveValue('');
});
