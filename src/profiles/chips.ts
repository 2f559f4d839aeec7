import { G } from '../core/base/app';
import { attempt } from '../core/base/attempt';
import { type ActionName, act } from '../core/markup/act';
import { html, type Markup, NOTHING } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import type { User } from '../core/records';
import type { Level } from '../core/rules/levels';

/** What an account may not do at the moment. */
export function punishTags({ banned, muteUntil = 0, postBlockUntil = 0 }: User): Markup {
  const now = Date.now();
  const tags = [
    banned && html`<span class="state-tag banned">已封禁账号</span>`,
    muteUntil > now && html`<span class="state-tag">禁言中</span>`,
    postBlockUntil > now && html`<span class="state-tag">限制发帖</span>`,
  ].filter(Boolean);
  return tags.length ? html`<span class="state-tags">${tags}</span>` : NOTHING;
}

export function minorProfileTip({ official, minorMode, minor }: User): Markup {
  if (official || !(minorMode || minor)) return NOTHING;
  return html`
    <div class="profile-card">
      ${icon('shield')}
      <span><b>该账号已开启未成年人保护</b><small>请关爱未成年人，不诱导、不骚扰、不传播不适合未成年人的内容。</small></span>
    </div>`;
}

/** From here on it shines, the higher the more. */
const SHINES_FROM = 4;

/** The number of the level or its name, as the member likes it. */
export function levelChip(
  { lv, name }: Pick<Level, 'lv' | 'name'>,
  { lvShow }: User,
  leadsTo?: readonly [ActionName, string?],
): Markup {
  const label = lvShow === 'name' ? name : `LV${lv}`;
  const inner = html`${lv >= SHINES_FROM && html`<i class="lv-shine"></i>`}<b>${label}</b>`;
  return leadsTo
    ? html`<button type="button" class="lv-chip lv${lv}"${act(...leadsTo)}>${inner}</button>`
    : html`<span class="lv-chip lv${lv}">${inner}</span>`;
}

/** How many letters wait to be read. */
export function letterBadgeHTML(): Markup {
  const unread = attempt(() => G.Mental?.unreadCount?.()) ?? 0;
  return unread > 0
    ? html`<span class="count act-letter-badge">${unread > 99 ? '99+' : unread}</span>`
    : NOTHING;
}
