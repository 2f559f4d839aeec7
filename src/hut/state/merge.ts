import { isRecord, record } from '../../core/base/read';
import { joinClaims, markClaimed, paidTwice } from '../coins/claims';
import { MEALS } from '../kitchen/foods';
import { NOTICES_KEPT } from '../writing/notices';
import { addUp, agreeOn, baseOf, digest, noteCopy } from './agreement';
import { commonOf, type Field, MERGED, readCopy, type Shared } from './copy';
import { HUT, readGivenSettings } from './read-hut';
import type { HutNotice, HutState, Meals } from './record';

/**
 * The server keeps a copy of the hut for the account's other phones. Both sides may have changed since
 * they last agreed: what only one side changed is taken from there, what can be counted adds up, and
 * maps are joined. So no coin, food or letter is lost, whichever phone speaks first.
 */
export function mergeCopy(hut: HutState, copy: Readonly<Record<string, unknown>>): void {
  const ours = commonOf(hut);
  const theirs = readCopy(copy, ours);
  const settings = readGivenSettings(copy.settings);
  const there = agreeOn({ ...hut, ...theirs, settings: { ...hut.settings, ...settings } });
  const heard = HUT.heard(record(copy.settings).heard) ?? {};
  const agreed = baseOf(hut, heard);
  // Nobody else was in the hut meanwhile: what she ate on days without a line stays eaten.
  if (agreed.whole === there.whole) {
    noteCopy(hut, agreed, heard);
    return;
  }
  const isOurs = (field: Field | 'settings') => digest(ours[field]) !== agreed.marks[field];

  const merged: Shared = { ...ours, ...theirs };
  for (const field of MERGED) {
    if (isOurs(field)) Object.assign(merged, { [field]: both(field, ours, theirs) });
  }
  const twice = paidTwice(ours.coinTasks, theirs.coinTasks, agreed.claims);
  merged.coins = Math.max(0, theirs.coins + ours.coins - agreed.coins - twice);
  for (const list of ['cart', 'bag', 'fridge'] as const) {
    merged[list] = addUp(theirs[list], ours[list], agreed[list]).filter(({ n }) => n > 0);
  }
  // These three speak of one day.
  const ofMeals = ['meals', 'mealsDay', 'lastMeal'] as const;
  if (ofMeals.some(isOurs) && ours.mealsDay !== theirs.mealsDay) {
    const isLater = ours.mealsDay > theirs.mealsDay;
    const { mealsDay, lastMeal } = isLater ? ours : theirs;
    const meals = isLater ? joinMeals(ours.meals, {}) : theirs.meals;
    Object.assign(merged, { meals, mealsDay, lastMeal });
  }
  merged.mealPlan = theirs.mealPlan;

  if (hut.prevName) hut.prevName = merged.name;
  Object.assign(hut, merged, {
    name: hut.prevName ? '' : merged.name,
    settings: isOurs('settings')
      ? { ...settings, ...hut.settings }
      : { ...hut.settings, ...settings },
  });
  noteCopy(hut, there, heard);
}

/** A field that this phone has changed, and the other side perhaps too. */
function both(field: Field, ours: Shared, theirs: Shared): unknown {
  const here = ours[field];
  const there = theirs[field];
  if (field === 'coinTasks') return joinTasks(ours.coinTasks, theirs.coinTasks);
  if (field === 'meals') return joinMeals(ours.meals, theirs.meals);
  if (field === 'mailNotices') return joinNotices(ours.mailNotices, theirs.mailNotices);
  if (field === 'roomStart') return Math.min(ours.roomStart, theirs.roomStart || ours.roomStart);
  if (!isRecord(here) || !isRecord(there)) return here;
  // Her pages and letters stay as they were first read, wherever that was.
  const isWritten = field === 'diarySnap' || field === 'mailBodies';
  return Object.assign(there, isWritten ? { ...here, ...there } : here);
}

/** What was done on one phone today counts as done; a payment is not made twice. */
function joinTasks(ours: HutState['coinTasks'], theirs: HutState['coinTasks']) {
  const later = ours.day >= theirs.day ? ours : theirs;
  const checkMilestone = Math.max(ours.checkMilestone, theirs.checkMilestone);
  const claims = joinClaims(ours, theirs);
  if (ours.day !== theirs.day) return markClaimed({ ...later, checkMilestone, claims });
  return {
    day: ours.day,
    likes: ours.likes || theirs.likes,
    feedDone: ours.feedDone || theirs.feedDone,
    feedClaimed: ours.feedClaimed || theirs.feedClaimed,
    checkMilestone,
    claimedExtra: Object.assign(theirs.claimedExtra, ours.claimedExtra),
    chatCount: Math.max(ours.chatCount, theirs.chatCount),
    shopDone: ours.shopDone || theirs.shopDone,
    mailDone: ours.mailDone || theirs.mailDone,
    diaryDone: ours.diaryDone || theirs.diaryDone,
    claims,
  };
}

/** What she has eaten by herself on this phone alone is back in the fridge that both have, and she eats it again. */
function joinMeals(ours: Meals, theirs: Meals): Meals {
  const joined: Meals = {};
  for (const { key } of MEALS) {
    const [here, there] = [ours[key], theirs[key]];
    const meal = there && !there.missed ? there : here;
    if (meal && (meal === there || meal.late || meal.missed)) joined[key] = meal;
  }
  return joined;
}

function joinNotices(ours: HutNotice[], theirs: HutNotice[]): HutNotice[] {
  const known = new Set(ours.map(({ id }) => id));
  const all = [...ours, ...theirs.filter(({ id }) => !known.has(id))];
  return all.sort((a, b) => b.ts - a.ts).slice(0, NOTICES_KEPT);
}
