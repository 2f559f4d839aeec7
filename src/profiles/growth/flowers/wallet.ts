import { API } from '../../../core/api';
import { type Fields, listOf, number, record, text } from '../../../core/base/read';
import { Store } from '../../../core/document/store';
import { mapField } from '../../../core/readers/read-fields';
import { readFlowerLogEntry } from '../../../core/readers/read-flowers';
import type { FlowerWallet } from '../../../core/records';
import { sameAccount } from '../../../core/server/connection';
import { toast } from '../../../shell/frame/toast';
import { go } from '../../../shell/page/navigate';
import { render } from '../../../shell/page/render';
import { ui } from '../../../shell/state/ui';
import { flowerDemoTasks, normalizeFlowerTasks, TASKS } from './tasks';

/** What can be spent. */
export function flowerBalance(): number {
  return whole(Store.get().me.flowers);
}

function whole(count: unknown): number {
  return Math.max(0, Math.floor(number(count)));
}

/** The newest word on the balance. Without one the old stands. */
export function noteBalance(count: unknown): void {
  const { me } = Store.get();
  if (count !== undefined && count !== null) me.flowers = whole(count);
  ui.flowerData = { ...ui.flowerData, flowers: flowerBalance() };
}

/** How much the giving of flowers is worth, where the server does not say. */
const RATES = { xpStep: 5, xpReward: 5, featuredMin: 10, featuredXp: 15 } as const;

export async function openFlowers(): Promise<void> {
  const { flowerTasks = TASKS } = Store.get().me;
  // What is stored may tell of another day.
  const tasks = flowerTasks.map((task) => ({ ...task, done: false, claimed: false }));
  ui.flowerData = { flowers: flowerBalance(), tasks, ...ui.flowerData, isOld: true };
  go('flowers');
  await refreshFlowers();
}

/** Brings the wallet in line with the server's. Whoever has asked for it is told how it went. */
export async function refreshFlowers(isAsked = false): Promise<void> {
  const tell = (words: string): void => {
    if (isAsked) toast(words);
  };
  if (!API.isRemote()) {
    ui.flowerData = { flowers: flowerBalance(), tasks: flowerDemoTasks(), ...RATES };
    render();
    tell('当前是演示模式，数据仅保存在本机');
    return;
  }
  const isMine = sameAccount();
  try {
    const reply = await askWallet();
    if (!('flowers' in reply || 'tasks' in reply) || reply.error) {
      tell(text(reply.error) || '小花数据加载失败');
      return;
    }
    takeWallet(reply);
    render();
    tell('已刷新');
  } catch {
    if (isMine()) tell('小花数据加载失败，请稍后再试');
  }
}

/** A reply that was under way while flowers were spent knows nothing of it, so the question is repeated. */
export async function askWallet(): Promise<Fields> {
  const isMine = sameAccount();
  for (;;) {
    const { flowers } = Store.get().me;
    const reply = record(await API.flowers());
    if (!isMine()) throw new Error('flowers: the account has left');
    if (Store.get().me.flowers === flowers) return reply;
  }
}

export function takeWallet(reply: Fields): void {
  const { me } = Store.get();
  noteBalance(reply.flowers ?? 0);
  const log = reply.log ?? reply.flowerLog;
  if (log) me.flowerLog = listOf(log, readFlowerLogEntry);
  ui.flowerData = {
    flowers: flowerBalance(),
    tasks: normalizeFlowerTasks(reply.tasks),
    giftToday: giftsOf(reply),
    ...ratesOf(reply),
  };
  Store.save();
}

function giftsOf({ giftToday }: Fields): Record<string, number> {
  return mapField((count) => number(count))(giftToday) ?? {};
}

export function ratesOf(sent: Fields | Partial<FlowerWallet>): Record<keyof typeof RATES, number> {
  const { xpStep, xpReward, featuredMin, featuredXp } = sent;
  return {
    xpStep: number(xpStep) || RATES.xpStep,
    xpReward: number(xpReward) || RATES.xpReward,
    featuredMin: number(featuredMin) || RATES.featuredMin,
    featuredXp: number(featuredXp) || RATES.featuredXp,
  };
}
