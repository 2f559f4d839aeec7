export const STICKERS: readonly { url: string; name: string; animated: boolean }[] = [
  { url: '/media/s_flower.png', name: '送你小花', animated: false },
  { url: '/media/s_hello.png', name: '来了来了', animated: false },
  { url: '/media/s_listen.png', name: '在听', animated: false },
  { url: '/media/s_tea.png', name: '喝茶', animated: false },
  { url: '/media/s_moon.png', name: '晚安', animated: false },
  { url: '/media/s_cat.png', name: '混响路过', animated: false },
  { url: '/media/s_blink.gif', name: '眨眼', animated: true },
  { url: '/media/s_wave.gif', name: '涨潮', animated: true },
];
