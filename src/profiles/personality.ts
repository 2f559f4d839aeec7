import { type Fields, record, text } from '../core/base/read';
import { readStored } from '../core/base/storage';
import { Store } from '../core/document/store';
import { act } from '../core/markup/act';
import { html, type Markup, NOTHING } from '../core/markup/html';
import type { User } from '../core/records';
import { isMbtiShown } from './personality-shown';

/** The personality test keeps its result here. */
export const MBTI_RESULT = 'qnl.sv.mbti';

const TYPE = /^[EI][SN][TF][JP]$/;

/** What the test found for this account on this phone, and for nobody who used the phone before. */
export function mbtiResult(): Fields {
  const result = record(readStored(MBTI_RESULT));
  // Older results name no account.
  return result.uid === undefined || result.uid === Store.get().me.uid ? result : {};
}

/** Its type; "" without a result. */
export function mbtiType(): string {
  return text(mbtiResult().type);
}

/** The type on a profile. The account's own leads to the test. */
export function myMbti(user: User, isMe: boolean): Markup {
  const stated = user.mbtiShow === false ? '' : (user.mbti ?? '');
  const type = (isMe ? isMbtiShown() && (mbtiType() || stated) : stated) || '';
  const letters = type.toUpperCase();
  if (!TYPE.test(letters)) return NOTHING;
  const words = html`<b>${letters}</b>人格`;
  const title = `${letters} · 人格澄音`;
  return isMe
    ? html`<button type="button" class="ach mbti"${act('mbti-profile')} title="${title}">${words}</button>`
    : html`<span class="ach mbti" title="${title}">${words}</span>`;
}
