import { API } from '../../../core/api';
import { type Fields, number } from '../../../core/read';
import { Store } from '../../../core/store';
import { openDialog } from '../../../shell/dialog';
import { belongings } from '../../../shell/leave-account';
import { once } from '../../../shell/once';
import { pageKey } from '../../../shell/page-key';
import { render } from '../../../shell/render';
import { openSheet } from '../../../shell/sheet';
import { toast } from '../../../shell/toast';
import { ui } from '../../../shell/ui';
import { clientId, deal } from './deal';
import { flowersIcon } from './drawings';
import { askWallet, flowerBalance, noteBalance, refreshFlowers, takeWallet } from './wallet';

const MOST_A_DAY = 5;
const TOO_FEW = '小花不够，先去完成每日任务吧';
const NO_ANSWER = '赠送失败，请检查网络后重试';

/** Flowers given to this friend today. */
function giftSentToday(friend: string): number {
  return Math.max(0, number(ui.flowerData?.giftToday?.[friend]));
}

/**
 * Gifts whose fate could not be learned, by friend, with the count of the day that they would make. That friend
 * gets nothing more before it is clear: nobody pays twice.
 */
const lost = new Map<string, { amount: number; wouldMake: number }>();
belongings.push(() => lost.clear());

/** Asks how many flowers a friend is to get, unless the member has gone on to another page meanwhile. */
export const openGiftFlower = once(async (isMine, uid: string) => {
  const friend = Store.user(uid);
  if (!Store.knownUser(uid)?.name) {
    toast('没有找到这位好友');
    return;
  }
  const key = friend.uid || uid;
  if (API.isRemote()) {
    const page = pageKey();
    // Options that the server would refuse are better not offered.
    const isKnown = await learnGifts().then(
      () => true,
      () => false,
    );
    if (!isMine() || isSettled(key, isKnown) || pageKey() !== page) return;
  }
  const left = Math.max(0, MOST_A_DAY - giftSentToday(key));
  if (!left) {
    openDialog({
      title: '今日赠送已达上限',
      desc: `今天已经给「${friend.name}」送了 5 朵小花。同一位好友每天最多 5 朵，明天 0 点后重置。`,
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
    title: `送给「${friend.name}」（余额 ${balance} 朵，今日还可送 ${left} 朵）`,
    items: Array.from({ length: Math.min(balance, left) }, (_, i) => ({
      label: `赠送 ${i + 1} 朵小花`,
      icon: flowersIcon(1),
      onClick: () => void giftFlower(key, i + 1),
    })),
  });
});

async function learnGifts(): Promise<Fields> {
  const wallet = await askWallet();
  if (wallet.error || !Object.keys(wallet).length) throw new Error('flowers: no wallet came');
  takeWallet({ flowers: flowerBalance(), ...wallet });
  return wallet;
}

/** Whether a former gift to this friend leaves nothing more to ask. */
function isSettled(friend: string, isKnown: boolean): boolean {
  const gift = lost.get(friend);
  if (!gift) return false;
  if (!isKnown) {
    toast(NO_ANSWER);
    return true;
  }
  lost.delete(friend);
  const hasArrived = giftSentToday(friend) >= gift.wouldMake;
  if (hasArrived) tellGiven(gift.amount);
  return hasArrived;
}

function tellGiven(amount: number): void {
  toast(`已赠送 ${amount} 朵小花，送出后不可撤销`);
}

async function giftFlower(friend: string, amount: number): Promise<void> {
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
  const wouldMake = giftSentToday(friend) + amount;
  await deal('gift', {
    ask: () => API.giftFlower(friend, amount, clientId('fg')),
    async lookAgain() {
      lost.set(friend, { amount, wouldMake });
      const { flowers } = await learnGifts();
      lost.delete(friend);
      return giftSentToday(friend) >= wouldMake ? { flowersBalance: flowers } : null;
    },
    refused: '赠送失败',
    failed: (error) => (error instanceof Error && error.message) || NO_ANSWER,
    done(reply) {
      noteBalance(reply.flowersBalance);
      const giftToday = { ...ui.flowerData?.giftToday, [friend]: wouldMake };
      ui.flowerData = { ...ui.flowerData, flowers: flowerBalance(), giftToday };
      Store.save();
      tellGiven(amount);
      // The record at the end of the page has a new line.
      void refreshFlowers();
    },
  });
}
