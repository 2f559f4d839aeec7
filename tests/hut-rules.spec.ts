import { expect } from '@playwright/test';
import { test } from './modules';

type State = typeof import('../src/hut/state/state');
type Shop = typeof import('../src/hut/kitchen/shop');
type Tasks = typeof import('../src/hut/coins/coin-tasks');
type Bond = typeof import('../src/hut/coins/bond');
type Letters = typeof import('../src/hut/writing/letters');
type Documents = typeof import('../src/core/document/store');

test('coins: food that finds no room is paid back, and no reward is paid twice', async ({
  page,
  load,
}) => {
  const rooms = [
    await load<State>('hut/state/state'),
    await load<Shop>('hut/kitchen/shop'),
    await load<Tasks>('hut/coins/coin-tasks'),
    await load<Bond>('hut/coins/bond'),
    await load<Documents>('core/document/store'),
  ] as const;
  const story = await page.evaluate(([{ ensure }, shop, tasks, bond, { Store }]) => {
    const hut = ensure();
    const after = (step: () => void) => {
      step();
      return [hut.coins, hut.bag.reduce((sum, { n }) => sum + n, 0), hut.mailNotices.length];
    };
    const buy = (cart: typeof hut.cart) => () => {
      hut.cart = cart;
      shop.pay();
    };
    hut.bag = [{ id: 'apple', n: 3 }];
    Store.get().me.checkinTotal = 9;
    hut.coinTasks.checkMilestone = 1;
    const eight = [
      { id: 'noodle', n: 5 },
      { id: 'strawberry', n: 3 },
    ];
    return {
      'eight into the last seven places': after(buy(eight)),
      'into a full storeroom': after(buy([{ id: 'egg', n: 1 }])),
      'for more than there is': after(() => {
        hut.bag = [];
        hut.coins = 11;
        buy([{ id: 'strawberry', n: 2 }])();
      }),
      'for all there is': after(() => {
        hut.coins = 12;
        shop.pay();
      }),
      'two milestones that piled up': after(() => tasks.claimCoinTask('check')),
      'the same again': after(() => tasks.claimCoinTask('check')),
      'nothing done for it': after(() => tasks.claimCoinTask('chat')),
      'a gift': after(() => bond.bondClaim()),
      'the gift again': after(() => bond.bondClaim()),
    };
  }, rooms);
  expect(story).toEqual({
    'eight into the last seven places': [83, 10, 1],
    'into a full storeroom': [83, 10, 1],
    'for more than there is': [11, 0, 1],
    'for all there is': [0, 2, 1],
    'two milestones that piled up': [10, 2, 1],
    'the same again': [10, 2, 1],
    'nothing done for it': [10, 2, 1],
    'a gift': [30, 2, 1],
    'the gift again': [30, 2, 1],
  });
});

test('letters come one at a time, keep what was said, and never bring back a worst hour', async ({
  page,
  load,
}) => {
  const rooms = [
    await load<State>('hut/state/state'),
    await load<Letters>('hut/writing/letters'),
  ] as const;
  const story = await page.evaluate(([{ ensure }, letters]) => {
    const hut = ensure();
    Object.assign(hut, { name: '$& 阿汐', named: true, roomStart: Date.now() - 30 * 86_400_000 });
    const say = (text: string) => hut.chatMsgs.push({ r: 'u', text, ts: Date.now() });
    const count = letters.letterUnlocked();
    const first = letters.letterBody(0);
    hut.mailRead.l0 = true;
    say('今天看到了海');
    say('哈哈哈');
    say('今天晚饭吃了什么？');
    const second = letters.letterBody(1);
    const third = letters.letterBody(2);
    hut.mailRead.l1 = true;
    say('楼下的猫又来了');
    say('我真的不想活了');
    const fourth = letters.letterBody(3);
    const fifth = letters.letterBody(4);
    say('现在好多了呀');
    return {
      counts: [count, letters.letterUnlocked()],
      first,
      second,
      third,
      fourth,
      fifth,
      kept: letters.letterBody(3) === fourth,
    };
  }, rooms);
  expect(story.counts).toEqual([1, 3]);
  expect(story.first).toContain('$& 阿汐，这是第一封。');
  expect(story.second).toContain('“今天看到了海”');
  expect(story.third, 'what a letter has quoted is quoted').not.toContain('“');
  expect(story.fourth).not.toContain('“');
  expect(story.fifth).toContain('上面说：我一直记着你。');
  expect(story.kept).toBe(true);
});
