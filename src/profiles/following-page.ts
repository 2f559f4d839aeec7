import { API } from '../core/api';
import { sameUid } from '../core/base/identity';
import { Store } from '../core/document/store';
import { act } from '../core/markup/act';
import { attr, html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { navBar } from '../shell/frame/nav-bar';
import { isBlockedPeer, isFollowing, isMutual } from '../shell/members/follow-state';
import { longList } from '../shell/page/long-list';
import { render } from '../shell/page/render';
import { failedHTML } from '../shell/page/source';
import { ui } from '../shell/state/ui';
import { followLists, openFollowLists } from './follow-lists';
import { memberRow, ROW_HEIGHT } from './member-row';

/** Shorter lists are read faster than searched. */
const SEARCHED_FROM = 30;

/** What the member searches for, as it is typed. */
let query = '';

export function renderFollowing(): Markup {
  const isFollowers = ui.followMode === 'followers';
  const followed = others(API.isRemote() ? ui.following : Store.get().following);
  const followers = others(API.isRemote() ? ui.followers : Store.get().followers);
  const uids = isFollowers ? followers : followed;
  const isSearched = (uids?.length ?? 0) >= SEARCHED_FROM;
  const wanted = isSearched ? query.trim().toLowerCase() : '';
  const found = wanted ? uids?.filter((uid) => isWanted(uid, wanted)) : uids;
  const tab = (mode: string, label: string, count: number, isOn: boolean) =>
    html`<button type="button" class="${isOn ? 'active' : ''}" role="tab"${attr('aria-selected', String(isOn))}${act('follow-mode', mode)}>${label} ${count}</button>`;
  return html`
    <div class="page">
      ${navBar('关注与好友')}
      <div class="people-tabs" role="tablist">
        ${tab('following', '我关注的', followed?.length ?? 0, !isFollowers)}
        ${tab('followers', '关注我的', followers?.length ?? 0, isFollowers)}
      </div>
      <div class="scroll">
        ${isSearched && searchHTML()}
        ${
          found?.length
            ? html`<div class="list" data-list="members">${longList('members', found, String, isFollowers ? followerRow : followedRow, ROW_HEIGHT)}</div>`
            : nothingHTML(isFollowers, uids === null, wanted !== '')
        }
        <div class="end"></div>
      </div>
    </div>`;
}

function others(uids: readonly string[] | null): string[] | null {
  return uids?.filter((uid) => uid && !sameUid(uid, 'me')) ?? null;
}

function followedRow(uid: string): Markup {
  return memberRow(
    uid,
    isMutual(uid)
      ? html`<span class="tag">好友</span>`
      : html`<span class="tag quiet">已关注</span>`,
  );
}

function followerRow(uid: string): Markup {
  if (isMutual(uid)) return memberRow(uid, html`<span class="tag">互相关注</span>`);
  if (isBlockedPeer(uid)) {
    const unblock = html`<button type="button" class="btn small"${act('unblock-user', uid)}>解除拉黑</button>`;
    return memberRow(uid, unblock);
  }
  return memberRow(
    uid,
    isFollowing(uid)
      ? html`<span class="tag quiet">已回关</span>`
      : html`<button type="button" class="btn ghost small"${act('do-follow', uid)}>回关</button>`,
  );
}

function nothingHTML(isFollowers: boolean, isComing: boolean, isWanting: boolean): Markup {
  if (isWanting) return html`<div class="empty">${icon('search')}没有找到这位同好</div>`;
  if (followLists.state === 'failed') return failedHTML(followLists.name, followLists.trouble);
  if (!isFollowers) return html`<div class="empty">${icon('users')}还没有关注任何人</div>`;
  if (isComing) return html`<div class="empty">${icon('users')}正在加载关注列表…</div>`;
  return html`<div class="empty">${icon('users')}还没有人关注你<small>多发作品、多和同好互动，会慢慢被看见</small></div>`;
}

function searchHTML(): Markup {
  return html`<label class="search">${icon('search')}<input id="followSearch" type="search" enterkeyhint="search" autocomplete="off" placeholder="搜索名字或编号" value="${query}"></label>`;
}

function isWanted(uid: string, wanted: string): boolean {
  const { name = '', code = '' } = Store.user(uid);
  return name.toLowerCase().includes(wanted) || code.includes(wanted);
}

/** Searches while the member types. */
export function searchFollowed(words: string): void {
  query = words;
  render();
}

/** Whoever comes back from a member that they have found still sees what they have searched for. */
export function openFollowing(): void {
  query = '';
  void openFollowLists();
}
