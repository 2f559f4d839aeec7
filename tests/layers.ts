import type { App } from '../src/core/base/app';
import type { ActionName } from '../src/core/markup/act';
import type { Standin } from '../standin/server';
import type { Phone } from './phone';

interface Named {
  /** As it is read out. */
  name: string;
  /** The files in `src/` that lay it there. */
  from: string;
  /** Where the member writes in it. */
  field?: string;
}

/** Something that can lie over the page. */
export interface Layer extends Named {
  open(phone: Phone): Promise<unknown>;
  /** Whatever opens next takes its place. */
  isPassing?: true;
}

/** What a screen shows over itself. */
export interface Card extends Named {
  over: string;
  /** The controls that lead to it from that screen. */
  taps: readonly string[];
}

/** What only this page can bring up lies beneath all else. */
export interface Place {
  name: string;
  enter(phone: Phone, server: Standin): Promise<unknown>;
  own: readonly Layer[];
}

export const WORDS = '写到一半';

const act = (name: ActionName, id?: string) => (phone: Phone) => phone.act(name, id);
const game = (name: 'Games' | 'Chess' | 'Mine' | 'Jungle') => (phone: Phone) =>
  phone.page.evaluate((one) => (globalThis as unknown as { G: App }).G[one]?.open?.(), name);

/** Opened again they come to the top. */
export const SCREENS: readonly Layer[] = [
  { name: '挑战答题', from: 'activities/quiz/layer', open: act('quiz-open') },
  {
    name: '关注心理健康',
    from: 'activities/care/layer',
    open: act('mental-open'),
    field: '#mdMoodNote',
  },
  {
    name: '跟着芷歌去旅行',
    from: 'activities/travel/layer',
    open: act('travel-open'),
    field: '#tvMsgInput',
  },
  {
    name: '澄音季',
    from: 'season/overlay',
    open: ({ page }) => page.evaluate(() => window.QNL_SV?.open?.('listen')),
  },
  { name: '头像框与称号', from: 'profiles/growth/decoration/panel', open: act('open-frames') },
  { name: '小游戏', from: 'games/hub/layer', open: game('Games') },
  { name: '中国象棋', from: 'games/chess/layer', open: game('Chess') },
  { name: '扫雷', from: 'games/mine/layer', open: game('Mine') },
  { name: '斗兽棋', from: 'games/jungle/layer', open: game('Jungle') },
];

export const CARDS: readonly Card[] = [
  {
    name: '邀请链接已生成',
    from: 'activities/quiz/invite/over',
    over: '挑战答题',
    taps: ['text=生成邀请链接'],
  },
  {
    name: '分享成果',
    from: 'activities/quiz/share/share activities/quiz/screens/covers',
    over: '挑战答题',
    taps: [
      'text=开始挑战',
      '.qz-body:has(.qz-opt) .qz-back',
      'text=确认退出并结算',
      'text=分享成果',
    ],
  },
  {
    name: '举报这条内容',
    from: 'activities/care/report/sheet',
    over: '关注心理健康',
    taps: ['[data-md-report]'],
  },
  {
    name: '一起写信使用提醒',
    from: 'activities/care/letters/card',
    over: '关注心理健康',
    taps: ['text=查看功能详情'],
  },
  {
    name: '确认投票',
    from: 'activities/travel/confirm-vote',
    over: '跟着芷歌去旅行',
    taps: ['[data-tv-vote]'],
  },
  {
    name: '举报留言',
    from: 'activities/travel/sections/report-sheet',
    over: '跟着芷歌去旅行',
    taps: ['[data-tv-report]'],
  },
  {
    name: '要离开一起听吗？',
    from: 'season/radio/dialogs',
    over: '澄音季',
    taps: ['.sv-listen [data-radio="leave"]'],
  },
  {
    name: '一起聊天室',
    from: 'season/radio/talk',
    over: '澄音季',
    taps: ['#svChatEntry'],
    field: '#svChatPageInput',
  },
  {
    name: '中国象棋规则',
    from: 'games/chess/screens/rules',
    over: '中国象棋',
    taps: ['.ch-layer [data-ch="rules"]'],
  },
  {
    name: '斗兽棋完整规则',
    from: 'games/jungle/screens/cards',
    over: '斗兽棋',
    taps: ['.jg-layer [data-jg="rules"]'],
  },
];

export const OTHERS: readonly Layer[] = [
  {
    name: '意见反馈',
    from: 'shell/frame/dialog',
    open: act('feedback'),
    field: '.dialog-input',
  },
  { name: '查看图片', from: 'media/viewer', open: act('view-photo', '/media/i_shore.jpg') },
  { name: '调整头像', from: 'media/pick/cropper', open: act('pick-my-photo') },
  { name: '更换头像', from: 'shell/frame/sheet', open: act('avatar-menu'), isPassing: true },
  { name: '退出登录？', from: 'shell/frame/dialog', open: act('logout'), isPassing: true },
];

const FILM = { video: '/media/v_tide.webm', videoWidth: 480, videoHeight: 270 };

export const PLACES: readonly Place[] = [
  {
    name: 'the community',
    async enter(phone, server) {
      await server.as('砚秋').post('潮水一分钟', FILM);
      await phone.goTo('社区');
    },
    own: [
      {
        name: 'qnl-video',
        from: 'media/video-max',
        async open({ page, tap }) {
          const film = page.locator('.post', { hasText: '潮水一分钟' });
          await tap(film.getByLabel('播放视频'));
          // No card has a control for it yet.
          const control = film.locator('.qnl-video-now');
          await control.evaluate((one: HTMLElement) => one.setAttribute('data-vfull', ''));
          await tap(control);
        },
      },
    ],
  },
  {
    name: 'a chat',
    enter: (phone) => phone.openChat('翻调互助小组'),
    own: [
      {
        name: '邀请好友进群',
        from: 'messaging/invite',
        isPassing: true,
        async open(phone) {
          await phone.act('chat-more');
          await phone.tap('群聊码共享 / 邀请进群');
          await phone.tap('邀请互关好友');
        },
      },
      {
        name: '表情',
        from: 'messaging/sticker-sheet',
        isPassing: true,
        async open(phone) {
          await phone.shell.back();
          await phone.write('输入消息', WORDS);
          await phone.tap('表情');
        },
      },
    ],
  },
  {
    name: 'her hut',
    async enter(phone) {
      await phone.act('open-zhiri');
      await phone.tap('进入小屋');
      await phone.write('输入一个称呼，最多 8 个字', '小林');
      await phone.tap('写好了，进小屋');
    },
    own: [
      { name: '先认认这间小屋', from: 'hut/home/guide', open: async () => {} },
      {
        name: '把「小笼包」放进购物袋？',
        from: 'hut/kitchen/shop-pages',
        async open(phone) {
          await phone.tap('知道啦，先看看今天');
          await phone.act('zhiri-shop');
          await phone.tap(phone.page.locator('.zhiri-goods', { hasText: '小笼包' }));
        },
      },
      {
        name: '微聊聊天规范',
        from: 'hut/talk/pages',
        async open(phone) {
          await phone.shell.back();
          await phone.act('zhiri-chat-open');
        },
      },
    ],
  },
];

export function named(wanted: string): Layer | Card {
  const found = [...SCREENS, ...CARDS, ...OTHERS].find(({ name }) => name === wanted);
  if (!found) throw new Error(`nothing is called ${wanted}`);
  return found;
}
