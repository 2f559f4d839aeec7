import { byId } from '../../core/markup/dom';
import { openDialog } from '../../shell/frame/dialog';
import { toast, toastError } from '../../shell/frame/toast';
import { sfx } from '../sound/cues';
import { refuse } from '../state/panes';
import { isInHut } from '../state/repaint';
import { ensure } from '../state/state';
import { loadStatusOnly } from './load';
import { isInNeed } from './messages';
import { buyWords } from './purchase';
import { chatRemaining, type Extra, isUsable } from './status';
import { chatUi } from './ui';

const OFFER_AFTER = 900;
const OFFER_SPACING = 8000;

/** The last message of the day was said: offers more, once. */
export function maybeOfferChatPurchase(): void {
  const chat = chatUi();
  const { status } = chat;
  const isDue = Date.now() - chat.offerTs >= OFFER_SPACING;
  if (!status || chatRemaining(status) || status.extra.purchasedToday || !isDue || isInNeed())
    return;
  chat.offerTs = Date.now();
  setTimeout(() => {
    if (chatUi() === chat && isInHut() && ensure().pane === 'chat') chatBuyExtra();
  }, OFFER_AFTER);
}

/** More words for coins, for today. */
export function chatBuyExtra(): void {
  const { status, buying } = chatUi();
  if (buying) return;
  if (!status) {
    toast('微聊还在连接，等一会儿再试');
    return;
  }
  const { price, amount, purchasedToday } = status.extra;
  const missing = price - ensure().coins;
  if (!isUsable(status) || status.restricted) toast(status.reason || '现在不能购买聊天次数');
  else if (purchasedToday) toast('今天已经购买过一次了，明天再来吧');
  else if (missing > 0) refuse(`金币不够，还差 ${missing} 枚`);
  else {
    openDialog({
      title: '购买聊天次数',
      desc: `用 ${price} 金币换 ${amount} 次今天的聊天次数。购买后只限今天使用，明天恢复每日次数；一天最多购买一次。`,
      okText: '确认购买',
      cancelText: '再想想',
      onOk: () => void pay(status.extra),
    });
  }
}

async function pay(extra: Extra): Promise<void> {
  const chat = chatUi();
  if (chat.buying) return;
  chat.buying = true;
  try {
    if (await buyWords(extra)) byId('zhiriChatInput')?.focus();
  } catch (error) {
    if (chatUi() !== chat) return;
    toastError(error, '购买没有完成，稍后再试');
    sfx('error');
    // It may have been bought on another phone.
    void loadStatusOnly();
  } finally {
    chat.buying = false;
  }
}
