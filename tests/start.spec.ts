import { expect, test } from './fixture';

test('the page opens with the mask of a start', async ({ member }) => {
  const phone = await member('林汐');
  await phone.sees('檀芷歌二创社区 · 岚汐');
  await expect(phone.page).toHaveTitle('岚汐 · 澄音季');
});
