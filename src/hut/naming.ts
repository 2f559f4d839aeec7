/*
 * Stores the typed name in the hut's state, and lets the member begin or cancel a change of it. An
 * empty name marks a change under way: rename moves the old one to prevName, then setName replaces
 * it or cancelRename puts it back.
 */
import { cut } from '../core/base/text';
import { objectTo } from '../shell/frame/objection';
import { toast } from '../shell/frame/toast';
import { NAMELESS } from './coins/wallet';
import { dayStart } from './day/days';
import { openPendingTest } from './for-test';
import { NAME_LENGTH } from './home/entry-pages';
import { beginMeals } from './kitchen/meal-times';
import { sfx } from './sound/cues';
import { saveAndShow } from './state/panes';
import { ensure } from './state/state';

const MISSING = '还没有写称呼，芷歌不知道该怎么叫你。';
const TAKEN = `「${NAMELESS}」是留给没写名字的人的，换一个吧。`;

/** Keeps what she shall call the member. */
export function setName(typed: string): void {
  // The cut can end just after a space, so the result is trimmed again.
  const name = cut(typed.replace(/\s+/g, ' ').trim(), NAME_LENGTH).trim();
  if (!name || name === NAMELESS) {
    objectTo('zhiriNameInput', name ? TAKEN : MISSING);
    if (!name) toast('先写一个称呼，芷歌才能叫你');
    sfx('tap');
    return;
  }
  const hut = ensure();
  // Read before roomStart is filled in below, or the first naming would look like a later one.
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

export function rename(): void {
  const hut = ensure();
  // A second call finds the name empty and must not overwrite the prevName that the first one
  // kept.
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
