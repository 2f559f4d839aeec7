import { API } from '../../core/api';
import { Store } from '../../core/document/store';
import { type AccountReply, readAccount } from '../../core/readers/read-account';
import { straight } from '../../core/readers/read-fields';
import type { Me } from '../../core/records';
import { objectTo, sayRefusal } from '../../shell/frame/objection';
import { toast } from '../../shell/frame/toast';
import { syncIdentitySnapshots } from '../../shell/members/identity-snapshots';
import { switchTab } from '../../shell/page/navigate';
import { once } from '../../shell/page/once';
import { ui } from '../../shell/state/ui';
import { bdayMonthDays } from '../birthday-dates';
import { bioFromField, type EditedBio } from './bio-from-field';
import { currentDraft, type Draft, draftOf, forgetDraft, yearOf } from './draft';
import { gateLevel } from './gates';

export const LONGEST_NAME = 12;

const FAILED = '保存失败';
const REFUSED = Symbol('refused');

interface Objection {
  field: string;
  words: string;
}

/** Checks the form, then gives it to the server. Until it has answered, the editor and its words stay. */
export const saveProfile = once(async (isMine) => {
  const { me } = Store.get();
  const draft = draftOf(me);
  const opened = currentDraft();
  const name = straight(draft.name).trim();
  const objection = nameObjection(name) ?? (mayGiveBirthday(me) ? dateObjection(draft) : null);
  if (objection) {
    objectTo(objection.field, objection.words);
    return;
  }
  const level = gateLevel(me);
  const edited = bioFromField(draft.bio, level);
  const { text: bio } = edited;
  const { bg = 0, gender = '' } = me;
  /** What is sent, and what the account then takes over from the answer. */
  const fields = { name, bio, bg, gender } satisfies Partial<Me>;
  if (API.isRemote()) {
    const changes = {
      ...fields,
      birthdayShow: draft.isShown,
      ...(mayGiveBirthday(me) && isDateGiven(draft) && { birthday: birthdayOf(draft) }),
    };
    const reply = await API.profile(changes).catch((error: unknown) => {
      if (isMine()) sayRefusal(error, FAILED, { editName: /用户名|昵称|改名/, editBio: /简介/ });
      return REFUSED;
    });
    if (!isMine() || reply === REFUSED) return;
    takeOver(readAccount(reply), Object.keys(fields));
  } else {
    Object.assign(me, fields);
  }
  syncIdentitySnapshots(Store.get());
  Store.save();
  // Whoever has left meanwhile, and come back to write something else, goes on with that.
  if (currentDraft() === opened) {
    forgetDraft();
    if (ui.view === 'editProfile') switchTab('profile');
  }
  // Said last, for the next line would take its place before anybody has read it.
  toast(outcome(edited, level));
}, FAILED);

/** Nothing is cut without a word. */
function outcome({ mostLines, isCut, isShortened }: EditedBio, level: number): string {
  if (isCut) return `LV${level} 简介最多 ${mostLines} 行，已保留前 ${mostLines} 行`;
  return isShortened ? '已保存，简介太长，只保留了前面的部分' : '已保存';
}

function nameObjection(name: string): Objection | null {
  if (!name) return { field: 'editName', words: '用户名不能为空' };
  if (name.length <= LONGEST_NAME) return null;
  return { field: 'editName', words: '用户名最多 12 个字' };
}

/** Once it is registered, only the team can change it. */
function mayGiveBirthday({ birthdaySelf }: Me): boolean {
  return !birthdaySelf?.filled;
}

function isDateGiven({ year, month, day }: Draft): boolean {
  return Boolean(year || month || day);
}

function dateObjection(draft: Draft): Objection | null {
  const { calendar, year, month, day } = draft;
  if (!isDateGiven(draft)) return null;
  if (!month || !day) return { field: 'bdayMonth', words: '生日请同时选择月份和日期' };
  if (year && !yearOf(draft)) {
    return { field: 'bdayYear', words: '出生年份请填写 1900–2100 的四位数字，或留空' };
  }
  if (day <= bdayMonthDays(calendar, yearOf(draft), month)) return null;
  const kind = calendar === 'lunar' ? '农历' : '公历';
  return { field: 'bdayDay', words: `${kind}日期不正确，本月没有这一天` };
}

function birthdayOf(draft: Draft): object {
  const { calendar, month, day } = draft;
  return { calendar, y: yearOf(draft), m: month, d: day };
}

/** What the server makes of a date. */
const OF_DATE = ['birthday', 'birthdaySelf', 'birthdayLocked', 'birthdayToday', 'birthdayAge'];

/** A plain reply without the account changes nothing here. */
function takeOver(reply: AccountReply | null, fields: readonly string[]): void {
  const { me } = Store.get();
  if (!reply?.uid) return;
  const taken = Object.entries(reply).filter(([field]) => [...fields, ...OF_DATE].includes(field));
  Object.assign(me, {
    // Servers may leave out what is empty.
    bio: '',
    bg: 0,
    ...Object.fromEntries(taken),
    name: reply.name || me.name,
    xp: reply.xp ?? 0,
    levelName: reply.levelName || me.levelName,
    nameChanges: reply.nameChanges ?? 0,
    avatarChanges: reply.avatarChanges ?? 0,
    nameQuota: reply.nameQuota ?? me.nameQuota ?? 2,
    avatarQuota: reply.avatarQuota ?? me.avatarQuota ?? 3,
  });
}
