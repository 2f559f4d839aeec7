import { bdayText } from '../src/profiles/birthday-dates';
import { HOUR } from './days';
import type { Member } from './records';

const LUNAR = new Intl.DateTimeFormat('en-u-ca-chinese', {
  month: 'numeric',
  day: 'numeric',
  timeZone: 'Asia/Shanghai',
});

export function isBirthday(member: Member, now: number): boolean {
  const date = member.birthday;
  if (!date) return false;
  if (date.calendar === 'lunar') return LUNAR.format(now) === `${date.m}/${date.d}`;
  const today = new Date(now + 8 * HOUR);
  return today.getUTCMonth() + 1 === date.m && today.getUTCDate() === date.d;
}

/** The member's birthday as the member alone sees it. */
export function birthdayOf(member: Member, now: number) {
  const date = member.birthday;
  if (!date) return { filled: false, text: '', age: 0, today: false, show: member.birthdayShow };
  const year = new Date(now + 8 * HOUR).getUTCFullYear();
  return {
    filled: true,
    today: isBirthday(member, now),
    ...(date.y ? { y: date.y } : {}),
    age: date.y ? year - date.y : 0,
    text: bdayText(date.calendar, date.m, date.d),
    calendar: date.calendar,
    m: date.m,
    d: date.d,
    locked: true,
    show: member.birthdayShow,
  };
}
