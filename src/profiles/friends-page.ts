import { act } from '../core/markup/act';
import { html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { navBar } from '../shell/frame/nav-bar';
import { mutualIds } from '../shell/members/follow-state';
import { longList } from '../shell/page/long-list';
import { memberRow, ROW_HEIGHT } from './member-row';

export function renderFriends(): Markup {
  const friends = mutualIds();
  return html`
    <div class="page">
      ${navBar('我的好友', html`<button type="button" class="icon-btn"${act('add-friend')} aria-label="搜索添加码">${icon('plus')}</button>`)}
      <div class="scroll">
        ${
          friends.length
            ? html`<div class="list" data-list="members">${longList('members', friends, String, friendRow, ROW_HEIGHT)}</div>`
            : html`<div class="empty">${icon('users')}还没有互关好友<small>通过编号找到同好并互相关注</small></div>`
        }
        <div class="friends-foot">
          <p class="hint">互相关注后即为好友，可自由私信。</p>
          <button type="button" class="btn wide"${act('new-group')}>${icon('users')}发起群聊</button>
        </div>
        <div class="end"></div>
      </div>
    </div>`;
}

function friendRow(uid: string): Markup {
  const write = html`<button type="button" class="btn ghost small"${act('open-chat-direct', uid)}>发消息</button>`;
  return memberRow(uid, write, ' · 互相关注');
}
