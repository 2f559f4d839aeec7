import { API } from '../../../core/api';
import { type Fields, number } from '../../../core/base/read';
import { serverDayKey } from '../../../core/base/time';
import { Store } from '../../../core/document/store';
import { openDialog } from '../../../shell/frame/dialog';
import { openSheet } from '../../../shell/frame/sheet';
import { toast } from '../../../shell/frame/toast';
import { deedsOf, recallDeed } from '../../../shell/page/deed';
import { once } from '../../../shell/page/once';
import { render } from '../../../shell/page/render';
import { isOfToday } from '../../../shell/page/unanswered';
import { pageKey } from '../../../shell/state/page-key';
import { ui } from '../../../shell/state/ui';
import { deal } from './deal';
import { flowersIcon } from './drawings';
import { endGift, sendGift } from './send-gift';
import { askWallet, flowerBalance, noteBalance, refreshFlowers, takeWallet } from './wallet';

const MOST_A_DAY = 5;
const TOO_FEW = '小花不够，先去完成每日任务吧';
const NO_ANSWER = '赠送失败，请检查网络后重试';

/** Flowers given to this friend today. */
function giftSentToday(friend: string): number {
  return Math.max(0, number(ui.flowerData?.giftToday?.[friend]));
}

/**
 * A gift whose answer got lost is looked for in the day's count of the friend's flowers:
 *
 *   2 before, 3 given, no answer
 *   5 now    it has arrived: its giver is told so, and pays once
 *   2 now    it has not, and can be given again
 *
 * At midnight the count begins anew, and the wallet's log tells.
 */
const giftTo = deedsOf('gift', (friend) => ({
  async look({ what, before, at }): Promise<Fields | null> {
    const { flowers } = await learnGifts();
    const given = number(what);
    const [count = 0, newest = 0] = before.split(' ').map(Number);
    const isLogged = ownLog().some(
      ({ ts, delta, honor }) => ts > newest && delta === -given && !honor,
    );
    const isSameDay = serverDayKey(at) === serverDayKey(Date.now());
    const more = giftSentToday(friend) - count;
    // Another phone may have given some, too.
    const hasArrived = isSameDay ? more === given || (more > given && isLogged) : isLogged;
    if (!hasArrived) return null;
    endGift(friend, given);
    return { flowersBalance: flowers, given, at };
  },
  unsure: '不确定是否已经送出，请稍后再试',
}));

const ownLog = () => Store.get().me.flowerLog ?? [];

/** Whom the member has tapped last: another friend's wallet may still be on its way. */
let wanted = '';

export function openGiftFlower(uid: string): void {
  wanted = uid;
  void askGift(uid);
}

/** Asks how many flowers a friend is to get, unless the member has gone on to another page meanwhile. */
export const askGift = once(async (isMine, uid: string) => {
  const friend = Store.user(uid);
  if (!Store.knownUser(uid)?.name) {
    toast('没有找到这位好友');
    return;
  }
  const key = friend.uid || uid;
  let isLearned = false;
  if (API.isRemote()) {
    const page = pageKey();
    const former = await recallDeed(giftTo(key));
    if (!isMine()) return;
    if (former) {
      tellGiven(number(former.given));
      // Whoever comes back on another day means another one.
      if (isOfToday({ at: number(former.at) })) return;
    }
    // Options that the server would refuse are better not offered.
    isLearned = await learnGifts().then(
      () => true,
      () => false,
    );
    if (!isMine() || pageKey() !== page || wanted !== uid) return;
  }
  offerGift(key, friend.name ?? '', isLearned);
});

function offerGift(friend: string, name: string, isLearned: boolean): void {
  const left = Math.max(0, MOST_A_DAY - giftSentToday(friend));
  if (!left) {
    openDialog({
      title: '今日赠送已达上限',
      desc: `今天已经给「${name}」送了 5 朵小花。同一位好友每天最多 5 朵，明天 0 点后重置。`,
      okText: '知道了',
      cancelText: '',
    });
    return;
  }
  const balance = flowerBalance();
  if (balance < 1) {
    toast(TOO_FEW);
    return;
  }
  openSheet({
    title: `送给「${name}」（余额 ${balance} 朵，今日还可送 ${left} 朵）`,
    items: Array.from({ length: Math.min(balance, left) }, (_, i) => ({
      label: `赠送 ${i + 1} 朵小花`,
      icon: flowersIcon(1),
      onClick: () => void giftFlower(friend, i + 1, isLearned),
    })),
  });
}

async function learnGifts(): Promise<Fields> {
  const wallet = await askWallet();
  if (wallet.error || !Object.keys(wallet).length) throw new Error('flowers: no wallet came');
  takeWallet({ flowers: flowerBalance(), ...wallet });
  return wallet;
}

function tellGiven(amount: number): void {
  toast(`已赠送 ${amount} 朵小花，送出后不可撤销`);
}

async function giftFlower(friend: string, amount: number, isLearned: boolean): Promise<void> {
  const balance = flowerBalance();
  if (balance < amount) {
    toast(TOO_FEW);
    return;
  }
  if (!API.isRemote()) {
    noteBalance(balance - amount);
    Store.save();
    tellGiven(amount);
    render();
    return;
  }
  let count = giftSentToday(friend);
  await deal('gift', {
    ...giftTo(friend),
    what: String(amount),
    send: () => sendGift(friend, amount),
    async before() {
      if (!isLearned) await learnGifts();
      count = giftSentToday(friend);
      return `${count} ${Math.max(0, ...ownLog().map(({ ts }) => ts))}`;
    },
    refused: '赠送失败',
    failed: (error) => (error instanceof Error && error.message) || NO_ANSWER,
    done(reply) {
      noteBalance(reply.flowersBalance);
      const giftToday = { ...ui.flowerData?.giftToday, [friend]: count + amount };
      ui.flowerData = { ...ui.flowerData, flowers: flowerBalance(), giftToday };
      Store.save();
      tellGiven(amount);
      // The record at the end of the page has a new line.
      void refreshFlowers();
    },
  });
}
