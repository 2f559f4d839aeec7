import { byId } from '../core/dom';
import { cut } from '../core/text';
import { toast } from '../shell/toast';
import { dayStart } from './day/days';
import { NAME_LENGTH } from './home/entry-pages';
import { beginMeals } from './kitchen/meal-times';
import { sfx } from './sound/cues';
import { saveAndShow } from './state/panes';
import { ensure } from './state/state';

const TEST_AFTER = 520;

/** Keeps what she shall call the member. */
export function setName(typed: string): void {
  const name = cut(typed.replace(/\s+/g, ' ').trim(), NAME_LENGTH).trim();
  if (!name) {
    byId('zhiriNameErr')?.classList.add('show');
    const field = byId('zhiriNameInput', HTMLInputElement);
    if (field) field.value = '';
    field?.classList.add('bad');
    field?.focus();
    toast('先写一个称呼，芷歌才能叫你');
    sfx('tap');
    return;
  }
  const hut = ensure();
  const isFirst = !hut.roomStart;
  Object.assign(hut, { name, named: true });
  delete hut.prevName;
  if (isFirst) {
    hut.roomStart = dayStart();
    beginMeals(hut);
  }
  saveAndShow('door');
  toast(isFirst ? '今天开始，芷歌会慢慢写这间小屋' : '以后芷歌就这么叫你');
  if (isFirst) openPendingTest();
}

/** A member had asked for the personality test, and was sent here first. */
function openPendingTest(): void {
  if (!window.__qnlPendingMbti) return;
  window.__qnlPendingMbti = false;
  setTimeout(() => window.QNL_SV?.open?.('mbti', { inside: true }), TEST_AFTER);
}

export function rename(): void {
  const hut = ensure();
  if (hut.name) hut.prevName = hut.name;
  hut.name = '';
  saveAndShow();
}

export function cancelRename(): void {
  const hut = ensure();
  hut.name = hut.prevName ?? '';
  delete hut.prevName;
  saveAndShow();
}
