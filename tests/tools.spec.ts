/*
 * Opens a tool twice from the community: staying must leave the shell without any opened address,
 * and going on must hand it exactly one.
 */
import { expect, test } from './fixture';

test('a tool of the fans opens outside the app, after a question', async ({ member }) => {
  const phone = await member('林汐', { native: true });
  await phone.goTo('社区');
  await phone.tap(phone.page.locator('[data-act="tools"]'));
  await phone.tap(phone.page.locator('.tool-card').first());
  await phone.sees('即将离开岚汐');
  await phone.tap('留在岚汐');
  expect(await phone.shell.calls('openUrl')).toEqual([]);

  await phone.tap(phone.page.locator('.tool-card').first());
  await phone.tap('继续前往');
  expect(await phone.shell.calls('openUrl')).toHaveLength(1);
});
