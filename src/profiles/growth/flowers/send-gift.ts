import { API } from '../../../core/api';
import { sameAccount } from '../../../core/server/connection';
import { isForeign } from '../../../core/server/http';
import { formerOf, isOfToday, note } from '../../../shell/page/unanswered';
import { clientId } from './deal';

/**
 * A gift keeps its id until its answer has come, also in the next run of the app. By it the server counts once
 * what is tried again while the first request is still on its way, or has arrived unheard.
 */
export async function sendGift(friend: string, amount: number): Promise<unknown> {
  const isMine = sameAccount();
  const gift = nameOf(friend, amount);
  const former = formerOf(gift);
  const at = Date.now();
  const id = former && isOfToday(former) ? former.what : clientId('fg');
  note(gift, { at, until: at, what: id, before: '' });
  const reply = await API.giftFlower(friend, amount, id);
  if (isMine() && !isForeign(reply)) endGift(friend, amount);
  return reply;
}

/** It is known to have arrived: whoever gives as many again means another one. */
export function endGift(friend: string, amount: number): void {
  note(nameOf(friend, amount), null);
}

function nameOf(friend: string, amount: number): string {
  return `gift id ${friend} ${amount}`;
}
