import { act } from '../../../core/markup/act';
import { byId } from '../../../core/markup/dom';
import { attr, html, type Markup } from '../../../core/markup/html';
import type { BirthdayPerson } from '../../../core/records';
import { wait } from '../../../core/server/http';
import { toast } from '../../../shell/frame/toast';
import { render } from '../../../shell/page/render';
import { ui } from '../../../shell/state/ui';
import { setWords, wordsIn } from '../../../shell/words/words';
import { WISH_CHIPS } from './prose';
import { openBirthdayZone, sendBirthdayWish, wishTo } from './zone';

const BOX = 'bdayWishInput';
const LEAST = 2;
const MOST = 80;

export function wishForm({ uid, name }: BirthdayPerson): Markup {
  return html`
    <div class="bz-form">
      <label for="${BOX}">写给 ${name || 'TA'}</label>
      <textarea id="${BOX}" class="input" data-bound rows="2" maxlength="${MOST}" placeholder="写一句真诚的话，最多 80 字">${wishFor(uid)}</textarea>
      <div class="bz-chips">${WISH_CHIPS.map(([word, wish]) => html`<button type="button" class="chip"${act('bday-wish-fill')}${attr('data-text', wish)}>${word}</button>`)}</div>
      <div class="bz-send"><small>提交后今天不能再修改</small><button type="button" class="btn btn-primary small"${act('bday-wish-send', uid)}${attr('disabled', isSending(uid))}>送出祝福</button></div>
    </div>`;
}

function isSending(uid = ''): boolean {
  return sendBirthdayWish.isBusy(uid, wishFor(uid).trim());
}

/** What was begun for this member goes on. */
function wishFor(uid = ''): string {
  return wordsIn(wishTo(uid)) ?? '';
}

/** The keyboard needs the form in its place. */
const FOCUS_AFTER = 120;
const FOCUS_AFTER_PAGE = 350;

export function openWishForm(uid: string): void {
  ui.birthdayZone.openTo = uid;
  render();
  setTimeout(() => byId(BOX)?.focus(), FOCUS_AFTER);
}

/** From a member's own page. The form comes with the list, whenever that is. */
export async function greetOnBirthday(uid: string): Promise<void> {
  ui.birthdayZone.openTo = uid;
  await Promise.all([openBirthdayZone(), wait(FOCUS_AFTER_PAGE)]);
  byId(BOX)?.focus();
}

export function fillWish(words: string): void {
  noteWish(words);
  render();
  byId(BOX)?.focus();
}

export function sendWish(uid: string): void {
  const words = wishFor(uid).trim();
  if (words.length < LEAST) toast('再多写一点吧，至少 2 个字');
  else if (words.length > MOST) toast('祝福最多 80 个字');
  else void sendBirthdayWish(uid, words);
}

/** What is typed is taken down at once: chips, repaints and other pages find the same words. */
export function noteWish(words: string): void {
  setWords(wishTo(ui.birthdayZone.openTo), words);
}
