import { act } from '../core/act';
import { html, type Markup, NOTHING } from '../core/html';
import { record, text } from '../core/read';
import type { User } from '../core/records';
import { readKey, readStored } from '../core/storage';

/** The personality test keeps its result here. */
export const MBTI_RESULT = 'qnl.sv.mbti';
export const MBTI_SHOWN = 'qnl.sv.mbtiShow';

const TYPE = /^[EI][SN][TF][JP]$/;

/** The member's type as the test found it on this phone; "" without a result. */
export function mbtiType(): string {
  return text(record(readStored(MBTI_RESULT)).type);
}

export function isMbtiShown(): boolean {
  return readKey(MBTI_SHOWN) !== '0';
}

/** The account's own leads to the test. */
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
