import { expect, test } from './fixture';
import type { Phone } from './phone';

/** Opens the sheet of the chat, where pictures and films are chosen. */
async function attach(phone: Phone): Promise<string> {
  await phone.tap('发送图片或视频');
  return '图片 / 视频';
}

test('what is chosen for a chat arrives in that chat, once', async ({ server, member, faults }) => {
  const linxi = await member('林汐');
  const yanqiu = await member('砚秋');
  await yanqiu.openChat('林汐');
  await linxi.openChat('砚秋');

  // While the phone's files were open, its member has gone to another chat.
  await linxi.choose(await attach(linxi), 'i_moon_gate.jpg', async () => {
    await linxi.page.locator('[data-act="go-back"]').tap();
    await linxi.openChat('阿檀的猫');
  });
  const pictures = yanqiu.page.locator('.msg:not(.mine) .msg-img-box');
  const before = await pictures.count();
  await expect(pictures).toHaveCount(before + 1);
  await expect(pictures.last()).toHaveClass(/is-loaded/);

  await linxi.page.locator('[data-act="go-back"]').tap();
  await linxi.openChat('砚秋');
  faults.fail(403, { path: '/api/media/upload', times: 1, error: '暂无上传权限' });
  await linxi.choose(await attach(linxi), 'v_lake.mp4');
  await linxi.sees('暂无上传权限');
  faults.loseReply({ path: '/api/chats/', method: 'POST', times: 2 });
  await linxi.tap('未发送 · 重试');
  await expect(yanqiu.page.locator('.msg .qnl-video')).toHaveCount(1);

  const sent = server.requests.filter(({ what }) => /^POST .*\/messages$/.test(what));
  expect(new Set(sent.map(({ what }) => what)).size).toBe(1);
  await linxi.choose(await attach(linxi), 'v_turn.webm');
  await linxi.sees('清晰度偏低，请选择短边 480px 以上的视频');
});
