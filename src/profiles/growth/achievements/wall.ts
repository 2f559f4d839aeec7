import { API } from '../../../core/api';
import { sameUid } from '../../../core/base/identity';
import { isWithin } from '../../../core/base/time';
import { Store } from '../../../core/document/store';
import { act } from '../../../core/markup/act';
import { html, type Markup } from '../../../core/markup/html';
import { readUser } from '../../../core/readers/read-user';
import type { Achievement, User } from '../../../core/records';
import { sameAccount } from '../../../core/server/connection';
import { openDialog } from '../../../shell/frame/dialog';
import { isCurrentOverlay } from '../../../shell/frame/overlay';
import { endToast, toast, toastError } from '../../../shell/frame/toast';
import { isOfficial } from '../../../shell/members/follow-state';
import { updateUser } from '../../../shell/members/known-users';
import { medal, qualityOf, qualityTag } from './medal';
import { achPool, listedAchievements } from './pool';
import { achWhen, lineOf, stateOf } from './words';

const FRESH_FOR = 60_000;

const COMING = '正在同步对方成就…';

/** The wall that was opened last. */
let last: { uid: string; dialog: HTMLElement } | null = null;

/** What another member has reached. What is known shows at once, what is new follows. */
export function openAchWall(uid: string): void {
  const user = Store.knownUser(uid);
  const list = achPool(uid);
  const isAsked = isDue(uid, user);
  const isNeeded = isAsked && (!list.length || !user?._achFetchedAt);
  const dialog = openDialog({
    ...((isAsked || user?._achFetching) && !list.length
      ? { title: `${user?.name || 'TA'}的成就墙`, desc: COMING }
      : { title: `${nameOf(uid, user)}的成就墙`, html: wallHTML(uid, list) }),
    okText: '关闭',
    cancelText: '',
  });
  last = { uid, dialog };
  if (isNeeded) toast(COMING);
  if (isAsked) void fetchWall(uid, isNeeded);
}

/** Whoever has closed it, or opened something else, is not called back. */
function isOpen(uid: string): boolean {
  return last?.uid === uid && isCurrentOverlay(last.dialog);
}

function isDue(uid: string, user: User | undefined): boolean {
  if (!API.isRemote() || isOfficial(uid) || sameUid(uid, 'me') || user?._achFetching) return false;
  return !isWithin(FRESH_FOR, user?._achFetchedAt ?? 0);
}

async function fetchWall(uid: string, isNeeded: boolean): Promise<void> {
  updateUser(uid, { _achFetching: true });
  const isMine = sameAccount();
  try {
    const reply = readUser(await API.user(uid));
    if (!isMine()) return;
    // An empty reply counts as well, or the wall would ask without end.
    updateUser(uid, { ...newsOf(reply), _achFetching: false, _achFetchedAt: Date.now() });
    Store.save();
    if (!isOpen(uid)) return;
    endToast();
    openAchWall(uid);
  } catch (error) {
    if (!isMine()) return;
    updateUser(uid, { _achFetching: false });
    if (!isOpen(uid)) return;
    toastError(error, '加载成就失败');
    if (isNeeded) {
      openDialog({
        title: '加载失败',
        desc: '暂时无法获取成就列表，请检查网络后重试',
        okText: '知道了',
        cancelText: '',
      });
    }
  }
}

function newsOf(reply: User | null): User {
  if (!reply) return {};
  const { achievements = [], ach = [], name, lv = 0 } = reply;
  return { achievements, ach, lv, ...(name && { name }) };
}

function nameOf(uid: string, user: User | undefined): string {
  return isOfficial(uid) ? '岚汐官方团队' : user?.name || '该用户';
}

function wallHTML(uid: string, list: readonly Achievement[]): Markup {
  const groups = groupsOf(uid, list).filter(([, some]) => some.length);
  if (!groups.length) return html`<div class="dialog-desc">该用户还没有公开的成就</div>`;
  return html`${groups.map(
    ([name, some]) => html`
      <h4 class="wall-group">${name}</h4>
      ${some.map((one) => cardHTML(uid, one))}`,
  )}`;
}

/** Secrets show only to those who have found them too. */
function groupsOf(uid: string, list: readonly Achievement[]): [string, Achievement[]][] {
  const own = listedAchievements();
  const isKnown = ({ key }: Achievement) => own.some((one) => one.key === key && one.got);
  const showsAll = isOfficial(uid) || sameUid(uid, 'me');
  return [
    ['基础成就', list.filter((one) => !one.hidden && !one.limited && (showsAll || one.got))],
    ['隐藏成就', list.filter((one) => one.hidden && !one.limited && one.got && isKnown(one))],
    ['限量成就', list.filter((one) => one.limited)],
  ];
}

function cardHTML(uid: string, one: Achievement): Markup {
  return html`
    <button type="button" class="wall-card${!one.got && ' off'}"${act('ach-wall-detail', one.key)} data-uid="${uid}">
      ${medal(one, 46)}
      <span class="q-${qualityOf(one)}"><b>${one.name}${qualityTag(one)}</b><small>${statusOf(one, isOfficial(uid))}</small></span>
    </button>`;
}

function statusOf(one: Achievement, isTeam: boolean): string {
  const { got, limited, limit = 0, holders = 0, ordinal } = one;
  const state = stateOf(one.limitedLeft ?? limit - holders);
  if (!got) return limited ? lineOf(state, `已有 ${holders} 人获得`) : '未拥有';
  const place = ordinal || (limited && !isTeam) ? `第 ${ordinal || '—'} 位` : '官方不占名额';
  return lineOf(`获得于 ${achWhen(one)}`, place, limited && !isTeam && state);
}
