import { number, text } from '../src/core/base/read';
import { dayKey } from './days';
import { reward } from './growth';
import { type App, input, signedIn } from './http';
import { sendMail } from './mails';
import { briefOf } from './member-replies';
import { postsFor } from './post-replies';
import { postedToday } from './posts';
import type { Member } from './records';
import { isFriend, memberOf, type World } from './world';

const XP_STEP = 5;
const XP_REWARD = 5;
const GIFTS_A_DAY = 5;
const TOO_FEW = '小花不够了，去做任务领几朵吧';

/** Refusals of the flower economy come as an `error` in a good reply. */
export function flowerRoutes(app: App, world: World): void {
  /** Tips and gifts by their client id: a repeated request is never charged twice. */
  const settled = new Map<string, object>();

  app.get('/api/flowers', (c) => {
    const me = signedIn(c);
    return c.json({
      ...wallet(world, me),
      giftToday: giftsToday(world, me),
      xpStep: XP_STEP,
      xpReward: XP_REWARD,
      featuredMin: 10,
      featuredXp: 15,
    });
  });

  app.post('/api/flowers/claim', async (c) => {
    const me = signedIn(c);
    const key = text((await input(c)).task);
    const task = tasksOf(world, me).find((one) => one.key === key);
    if (!task || task.auto) return c.json({ error: '这个任务不能手动领取' });
    if (task.claimed) return c.json({ error: '今天已经领取过了' });
    if (!task.done) return c.json({ error: '完成任务后就可以领取' });
    me.claimed.push(`${dayKey(world.now())} ${key}`);
    pay(world, me, task.reward, task.label);
    return c.json(wallet(world, me));
  });

  app.post('/api/flowers/tip', async (c) => {
    const me = signedIn(c);
    const given = await input(c);
    const clientId = `${me.uid} ${text(given.clientId)}`;
    const before = settled.get(clientId);
    if (before) return c.json(before);
    const post = postsFor(world, me).find((one) => one.id === given.postId);
    const author = post && world.members.get(post.uid);
    const amount = number(given.amount);
    if (!author) return c.json({ error: '这条帖子已删除或不存在' });
    if (author === me) return c.json({ error: '不能给自己的帖子送花' });
    if (author.official) return c.json({ error: '官方团队不接收小花，谢谢你的心意' });
    if (post.tips.some(({ uid }) => uid === me.uid)) {
      return c.json({ error: '你已经给这条帖子送过小花了' });
    }
    if (amount !== 1 && amount !== 2) return c.json({ error: '每条帖子可以送 1 - 2 朵小花' });
    if (me.flowers < amount) return c.json({ error: TOO_FEW });

    pay(world, me, -amount, `赞赏 ${post.anon ? '匿名同好' : author.name} 的帖子`);
    const sum = () => post.tips.reduce((all, tip) => all + tip.amount, 0);
    const steps = Math.floor(sum() / XP_STEP);
    post.tips.push({ uid: me.uid, amount, clientId });
    honour(world, author, me, amount, '帖子收到小花', post.anon);
    const more = Math.floor(sum() / XP_STEP) - steps;
    if (more) reward(world, author, more * XP_REWARD, '帖子收到小花', post.anon);
    const reply = { flowersBalance: me.flowers, flowers: sum() };
    settled.set(clientId, reply);
    return c.json(reply);
  });

  app.post('/api/flowers/gift', async (c) => {
    const me = signedIn(c);
    const given = await input(c);
    const clientId = `${me.uid} ${text(given.clientId)}`;
    const before = settled.get(clientId);
    if (before) return c.json(before);
    const friend = memberOf(world, text(given.toUid));
    const amount = number(given.amount);
    if (!friend) return c.json({ error: '没有找到这位同好' });
    if (friend.official || !isFriend(me, friend)) {
      return c.json({ error: '只能送给互相关注的好友' });
    }
    const today = giftsToday(world, me)[friend.uid] ?? 0;
    if (!Number.isInteger(amount) || amount < 1 || today + amount > GIFTS_A_DAY) {
      return c.json({ error: `每位好友每天最多送 ${GIFTS_A_DAY} 朵小花` });
    }
    if (me.flowers < amount) return c.json({ error: TOO_FEW });

    pay(world, me, -amount, `送给 ${friend.name}`, friend.uid);
    honour(world, friend, me, amount, `${me.name} 送来小花`);
    sendMail(world, friend, {
      kind: 'reply',
      title: `${me.name} 送了你 ${amount} 朵小花`,
      body: '小花会记在你的荣誉里。去回一句谢谢吧。',
    });
    const reply = { flowersBalance: me.flowers };
    settled.set(clientId, reply);
    return c.json(reply);
  });
}

function tasksOf(world: World, me: Member) {
  const today = dayKey(world.now());
  const claimed = (key: string) => me.claimed.includes(`${today} ${key}`);
  return [
    {
      key: 'checkin',
      label: '今日签到',
      desc: '签到后领取 1 朵小花',
      reward: 1,
      done: me.checkins.at(-1) === today,
      claimed: claimed('checkin'),
      auto: false,
    },
    {
      key: 'post',
      label: '今日首次发帖',
      desc: '当天发布任意一条社区帖子',
      reward: 1,
      done: postedToday(world, me),
      claimed: claimed('post'),
      auto: false,
    },
    {
      key: 'invite',
      label: '邀请新用户',
      desc: '邀请审核通过后自动到账',
      reward: 5,
      done: false,
      claimed: false,
      auto: true,
    },
  ];
}

function wallet(world: World, me: Member) {
  return { flowers: me.flowers, tasks: tasksOf(world, me), log: me.flowerLog.slice(0, 50) };
}

function giftsToday(world: World, me: Member): Record<string, number> {
  const today = dayKey(world.now());
  const sums: Record<string, number> = {};
  for (const { to, delta, ts } of me.flowerLog) {
    if (to && dayKey(ts) === today) sums[to] = (sums[to] ?? 0) - delta;
  }
  return sums;
}

/** Changes the balance that the member can spend. */
function pay(world: World, me: Member, delta: number, reason: string, to?: string): void {
  me.flowers += delta;
  me.flowerLog.unshift({ reason, ts: world.now(), delta, ...(to ? { to } : {}) });
}

/** Flowers received are an honour: they cannot be passed on. */
function honour(
  world: World,
  to: Member,
  from: Member,
  delta: number,
  reason: string,
  hidden = false,
): void {
  to.flowerReceived += delta;
  to.flowerLog.unshift({ reason, ts: world.now(), delta, honor: true, hidden });
  for (const one of [to, from]) {
    const { flowers, flowerReceived } = one;
    world.streams.push([one.uid], {
      type: 'flowerWallet',
      flowers,
      received: flowerReceived,
      user: { ...briefOf(world, one), flowerReceived },
    });
  }
}
