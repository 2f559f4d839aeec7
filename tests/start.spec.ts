import { expect, test } from './fixture';

test('the mask of the start stands while the server thinks', async ({ member, faults }) => {
  const answer = faults.hold({ path: '/api/me' });
  const phone = await member('林汐');
  await phone.sees('檀芷歌二创社区 · 岚汐');
  await expect(phone.page).toHaveTitle('岚汐 · 澄音季');
  answer();
});
