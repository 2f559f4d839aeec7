import { API } from '../core/api';
import { type Fields, number, record, text } from '../core/base/read';
import { Store } from '../core/document/store';
import type { Mail } from '../core/records';
import { sameAccount } from '../core/server/connection';
import { toast } from '../shell/frame/toast';
import { countOnce, Unsure } from '../shell/page/deed';
import { once } from '../shell/page/once';
import { ui } from '../shell/state/ui';
import { refreshSelf } from '../shell/sync/self-refresh';
import { applyMails } from './apply-mails';
import { awardOf, findMail } from './mail-record';

/**
 * Takes what a mail brings. The mail may be gone from the list; the award is still the member's. One at a
 * time, whichever mail it is: each answer says what the account has in all.
 */
export const claimMail = once(async (isMine, { id }: Pick<Mail, 'id'>) => {
  if (!API.isRemote()) {
    toast('当前是演示模式，奖励 / 补偿不会到账');
    return;
  }
  const mail = findMail(id);
  const award = mail && awardOf(mail);
  const noun = award?.noun ?? '补偿';
  if (award?.claimed) {
    toast(`这份${noun}已经收下过了`);
    return;
  }
  const claim = countOnce({
    name: `mail claim ${id}`,
    send: () => API.mailClaim(id),
    look: () => findClaim(id),
    unsure: `不确定是否已经收下${noun}，请稍后再试`,
  });
  const reply = await claim.then(record, (error: unknown) => ({
    error: error instanceof Unsure ? error.message : '领取失败，请检查网络后重试',
  }));
  if (!isMine()) return;
  if (reply.error || !Object.keys(reply).length) {
    toast(text(reply.error) || '领取失败，请稍后再试');
  } else {
    takeOver(reply, id);
    toast(`${noun}已收下：小花 ${award?.flowers ?? 0} 朵、经验 ${award?.xp ?? 0} 点`);
  }
});

/** What the account has now comes with the account. The member should not wait much longer for it. */
async function findClaim(id: string): Promise<Fields | null> {
  const isMine = sameAccount();
  const mails = await API.mails({ timeout: 5000 });
  if (!isMine()) throw new Error('claim-mail: the account has left');
  if (!Array.isArray(mails)) throw new Error('claim-mail: no list came');
  applyMails(mails);
  if (!findMail(id)?.comp?.claimed) return null;
  void refreshSelf(true);
  return { claimed: true };
}

/** The reply says what the account has now. */
function takeOver(reply: Fields, id: string): void {
  const { me } = Store.get();
  me.flowers = number(reply.flowers, me.flowers);
  me.xp = number(reply.xp) || (me.xp ?? 0);
  ui.flowerData = { ...ui.flowerData, flowers: me.flowers };
  const comp = findMail(id)?.comp;
  if (comp) comp.claimed = true;
  Store.save();
}
