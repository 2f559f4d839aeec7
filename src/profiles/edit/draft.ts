import { markupOf } from '../../core/markup/dom';
import type { Birthday, Me } from '../../core/records';
import { belongings } from '../../shell/state/belongings';
import { bioHTML } from '../bio';
import { bdayMonthDays, type Calendar, calendarOf } from '../birthday-dates';
import { withHiddenWords } from './bio-from-field';
import { gateLevel } from './gates';

/** What stands in the fields of the editor. */
export interface Draft {
  name: string;
  /** The markup of its field. */
  bio: string;
  calendar: Calendar;
  /** As it is typed, digit by digit. */
  year: string;
  month: number;
  day: number;
  /** Others may see the birthday. */
  isShown: boolean;
}

/**
 * What the member has changed and not saved yet. It outlives repaints and other pages, and what arrives of
 * the account meanwhile fills the other fields alone.
 */
let changed: Partial<Draft> = {};
belongings.push(forgetDraft);

export function forgetDraft(): void {
  changed = {};
}

/** Tells one opening of the editor from the next. */
export function currentDraft(): object {
  return changed;
}

export function isChanged(...fields: (keyof Draft)[]): boolean {
  return fields.some((field) => field in changed);
}

/** Whether the birthday stands for good: it can be given once. */
export function hasLockedBirthday({ birthdaySelf }: Me): boolean {
  return Boolean(birthdaySelf?.filled) && birthdaySelf?.locked !== false;
}

const DATE = ['calendar', 'year', 'month', 'day'] as const;

export function draftOf(me: Me): Draft {
  // Given on another phone meanwhile: that is the one to be seen.
  if (hasLockedBirthday(me)) for (const field of DATE) delete changed[field];
  const { calendar, y = 0, m = 0, d = 0, show }: Birthday = me.birthdaySelf ?? {};
  return {
    name: me.name,
    bio: bioHTML(withHiddenWords(me.bio), gateLevel(me)).text,
    calendar: calendarOf(calendar),
    year: y ? String(y) : '',
    month: m,
    day: d,
    isShown: show !== false,
    ...changed,
  };
}

const YEAR = /^(19\d\d|20\d\d|2100)$/;

/** 0 while there is none, or only its first digits. */
export function yearOf({ year }: Draft): number {
  return YEAR.test(year) ? Number(year) : 0;
}

/** Takes over a field in which the member has just written or chosen. */
export function noteField(field: HTMLElement, me: Me): void {
  const read = FIELDS.get(field.id);
  if (!read) return;
  Object.assign(changed, read(field));
  const draft = draftOf(me);
  // A shorter month does not have the chosen day.
  if (draft.day > bdayMonthDays(draft.calendar, yearOf(draft), draft.month)) changed.day = 0;
}

const wordsIn = (field: HTMLElement): string =>
  field instanceof HTMLInputElement || field instanceof HTMLSelectElement ? field.value : '';

const FIELDS = new Map<string, (field: HTMLElement) => Partial<Draft>>([
  ['editName', (field) => ({ name: wordsIn(field) })],
  ['editBio', (field) => ({ bio: markupOf(field) })],
  ['bdayCalendar', (field) => ({ calendar: calendarOf(wordsIn(field)) })],
  ['bdayYear', (field) => ({ year: wordsIn(field).trim() })],
  ['bdayMonth', (field) => ({ month: Number(wordsIn(field)) })],
  ['bdayDay', (field) => ({ day: Number(wordsIn(field)) })],
  ['bdayShow', (field) => ({ isShown: field instanceof HTMLInputElement && field.checked })],
]);
