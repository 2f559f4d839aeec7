/*
 * Opens a dialog that explains another member's level. If the level is already at hand it opens at
 * once; otherwise the member is fetched first, and the dialog follows only if that profile is
 * still on screen. The level itself comes from memberLevel, fed with the posts and friends known
 * here.
 */
import { API } from '../core/api';
import { sameUid } from '../core/base/identity';
import { Store } from '../core/document/store';
import { html, type Markup } from '../core/markup/html';
import type { User } from '../core/records';
import { LEVEL_PERKS } from '../core/rules/level-perks';
import { LEVELS, securityCap } from '../core/rules/levels';
import { sameAccount } from '../core/server/connection';
import { openDialog } from '../shell/frame/dialog';
import { toast } from '../shell/frame/toast';
import { render } from '../shell/page/render';
import { ui } from '../shell/state/ui';
import { memberLevel, scoreOf } from './member-level';
import { fetchMember } from './open-member';

/** Explains the level of another member. */
export async function showLevel(uid: string): Promise<void> {
  const user = Store.user(uid);
  // Without a server there is nothing to fetch, and a level or an override above 0 is enough to
  // explain.
  if (!API.isRemote() || (user.lv ?? 0) > 0 || (user.levelOverride ?? 0) > 0) {
    explainLevel(uid, user);
    return;
  }
  if (user._loading) {
    toast('正在加载等级，请稍后再点');
    return;
  }
  toast('正在加载等级…');
  // Taken before the wait, so that a failure is reported only to the account that asked.
  const isMine = sameAccount();
  try {
    const member = await fetchMember(uid);
    // The reader may have gone to another page or another member meanwhile, and a dialog would
    // then open over the wrong one.
    if (!member || ui.view !== 'userProfile' || !sameUid(ui.profileUid, uid)) return;
    render();
    explainLevel(uid, member);
  } catch {
    if (isMine()) toast('等级加载失败，请稍后再试');
  }
}

function explainLevel(uid: string, user: User): void {
  const { officialCert, mutualCount: friends = 0 } = user;
  const exp = Math.max(0, user.xp ?? 0);
  const score = scoreOf(user);
  // Counts only the posts in the local store; memberLevel takes the larger of this and the
  // member's own postCount.
  const posts = Store.get().posts.filter((post) => post.uid === uid).length;
  const { lv } = memberLevel(uid, user, { posts, friends });
  const level = LEVELS[lv - 1] ?? LEVELS[0];
  // The list starts at 0, so LEVELS[lv] is the level after this one: for 3 it is level 4, and for
  // the last it is undefined, which brings the row for the top level.
  const next = LEVELS[lv];
  openDialog({
    title: `${user.name || 'TA'} 的等级`,
    html: html`
      <div class="level-badge"><span class="lv-chip lv${lv}">LV${lv} · ${level.name}</span>${officialCert && html`<span class="tag">官方认证</span>`}</div>
      <dl class="level-rows">
        ${row('当前经验', exp)}
        ${next ? row(`升级到 LV${next.lv}`, `还需 ${Math.max(0, next.need - exp)} 经验`) : row('等级', '已达最高等级')}
        ${score !== undefined && score < 90 && row('安全分等级上限', `最高 LV${securityCap(score)}（当前 ${score} 分）`)}
      </dl>
      <p class="level-perk">${LEVEL_PERKS[level.lv - 1]}</p>
      <p class="hint">视频帖与视频消息需达到 LV3 檀音；安全分低于 90 分时暂停视频功能，低于 75 分暂停发帖，低于 50 分仅可浏览。</p>
      ${officialCert && html`<p class="hint">官方认证账号按认证规则计算等级；成就仍需逐个达成，不会默认解锁。</p>`}`,
    okText: '知道了',
  });
}

function row(name: string, value: string | number): Markup {
  return html`<div><dt>${name}</dt><dd>${value}</dd></div>`;
}
