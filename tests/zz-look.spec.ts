import { test } from './fixture';
const shot = (name: string) => ({ path: `/tmp/hutshots/${name}.png` });
for (const [kind, size, theme] of [['small', { width: 320, height: 568 }, 'sonavel'], ['blue', { width: 390, height: 844 }, 'default'], ['wide', { width: 430, height: 932 }, 'sonavel']] as const)
test(kind, async ({ member, server }) => {
  const who = [...server.world.members.values()].find((m) => m.name === '林汐');
  const now = Date.now();
  const phone = await member('林汐', {
    before: async (page) => { await page.setViewportSize(size); },
    storage: {
      'qnl.v2': JSON.stringify({ version: 2, chats: [], settings: { notify: true, tutorialDone: true, uiTheme: theme, themeMigratedSV: true } }),
      [`qnl.zhiri.v3.${who?.uid}`]: JSON.stringify({
        name: '爱听潮声的小人', named: true, roomStart: now - 20 * 86400000, guided: true, fridgeRule: 'player', seed: 5,
        coins: 12345, cart: [{ id: 'egg', n: 3 }, { id: 'milk', n: 2 }], bag: [{ id: 'egg', n: 3 }, { id: 'milk', n: 2 }, { id: 'noodle', n: 1 }, { id: 'apple', n: 1 }], fridge: [{ id: 'noodle', n: 2 }, { id: 'strawberry', n: 1 }],
        weather: { text: '雷阵雨', code: 95, city: '呼伦贝尔市', temp: -12.4 }, weatherAt: now, weatherAsked: true,
      }),
    },
  });
  const { page } = phone;
  await phone.goTo('社区');
  await phone.tap('进入芷歌的小屋');
  await phone.tap('进入小屋');
  await page.waitForSelector('.zhiri-home');
  await page.waitForTimeout(500);
  await page.screenshot(shot(`${kind}-room`));
  for (const [action, name] of [
    ['zhiri-diary', 'diary'], ['zhiri-read', 'read'], ['zhiri-diary', ''], ['zhiri-room', ''],
    ['zhiri-phone', 'phone'], ['zhiri-coins', 'coins'], ['zhiri-phone', ''], ['zhiri-shop', 'shop'], ['zhiri-phone', ''], ['zhiri-cart', 'cart'],
    ['zhiri-phone', ''], ['zhiri-room', ''], ['zhiri-fridge', 'fridge'], ['zhiri-room', ''], ['zhiri-settings', 'settings'], ['zhiri-rename', 'rename'], ['zhiri-cancel-rename', ''],
    ['zhiri-phone', ''], ['zhiri-chat-list', 'chats'], ['zhiri-chat-list-open', ''], ['zhiri-chat-rules-close', 'chat'],
  ] as const) {
    await page.locator(`[data-act="${action}"]`).filter({ visible: true }).last().tap();
    await page.waitForTimeout(500);
    if (name) await page.screenshot(shot(`${kind}-${name}`));
  }
  await page.fill('#zhiriChatInput', '今天有点累，但是不想睡。外面一直在下雨，我把窗关小了一点，又打开了，想听听雨声。\n你呢？');
  await page.screenshot(shot(`${kind}-long`));
  await phone.tap('发送');
  await page.waitForTimeout(1200);
  await page.screenshot(shot(`${kind}-said`));
});
