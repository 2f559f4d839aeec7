import { act } from '../core/act';
import { html, type Markup } from '../core/html';
import { icon } from '../core/icons';
import { Store } from '../core/store';
import { avatarHTML } from '../shell/avatar';
import { nameTag } from '../shell/badges';

const OWN = [
  ['my-posts', 'edit', '我的帖子'],
  ['favorites', 'star', '我的收藏'],
  ['mail', 'mail', '站内邮箱'],
  ['verify', 'badge', '申请认证'],
  ['settings', 'settings', '设置'],
] as const;

/** The way to what is the member's own, until the profile page stands. */
export function profileForNow(): Markup {
  const { me } = Store.get();
  return html`
    <div class="page">
      <div class="scroll">
        <section class="profile-hero" data-me="1">
          <div class="hero-top">
            ${avatarHTML(me, 'me-ring')}
            <div>
              <div class="hero-name">${me.name || '同好'}${nameTag(me, me.official)}</div>
              <div class="hero-meta">编号 ${me.code || '------'}</div>
            </div>
          </div>
          <p class="hero-bio">个人主页正在布置，很快就好</p>
        </section>
        <div class="list">
          ${OWN.map(
            ([action, drawing, label]) => html`
              <button type="button" class="row" ${act(action)}>
                ${icon(drawing)}<span class="row-main"><b>${label}</b></span>${icon('chevronRight', 'chev')}
              </button>`,
          )}
        </div>
      </div>
    </div>`;
}
