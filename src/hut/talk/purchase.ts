import { API } from '../../core/api';
import { type Fields, record } from '../../core/base/read';
import { toast } from '../../shell/frame/toast';
import { type Attempt, countOnce, recallDeed } from '../../shell/page/deed';
import { notePayment } from '../coins/claims';
import { sfx } from '../sound/cues';
import { repaintHut } from '../state/repaint';
import { ensure } from '../state/state';
import { save } from '../state/sync';
import { type Extra, readStatus, talkDay, updateStatus } from './status';
import { chatUi } from './ui';

/** The server gives the words, and the hut's wallet pays for them: neither may happen without the other. */
const purchase = () => ({
  name: `more words ${talkDay()}`,
  async look({ what }: Attempt): Promise<Fields | null> {
    const status = record(await API.aiStatus());
    return readStatus(status).extra.purchasedToday ? { ...status, price: Number(what) } : null;
  },
  unsure: '不确定是否已经购买，请稍后再试',
});

/** Whether they are bought; nothing is known of it any more when another account has signed in. */
export async function buyWords({ price }: Extra): Promise<boolean> {
  const chat = chatUi();
  const send = async () => record(await API.aiBuyExtra());
  const reply = await countOnce({ ...purchase(), what: String(price), send });
  if (chatUi() !== chat) return false;
  takeOver(reply, price);
  return true;
}

/** Takes up a purchase again when the app had ended before the answer came. */
export async function recallPurchase(): Promise<void> {
  const chat = chatUi();
  const reply = await recallDeed(purchase()).catch(() => null);
  if (!reply || chatUi() !== chat) return;
  chat.status ??= readStatus(reply);
  takeOver(reply, Number(reply.price));
}

function takeOver(reply: Fields, price: number): void {
  const hut = ensure();
  const { status } = chatUi();
  const amount = status?.extra.amount;
  // Perhaps another phone has bought them meanwhile, and not this one.
  if (notePayment(hut.coinTasks, `words ${talkDay()}`, price)) {
    hut.coins = Math.max(0, hut.coins - price);
  }
  if (status) updateStatus(status, reply);
  save();
  sfx('coin');
  toast(`已经加了 ${amount} 次，今天有效`);
  repaintHut();
}
