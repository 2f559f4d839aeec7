import { API } from '../core/api';
import { sameUid } from '../core/base/identity';
import { Store } from '../core/document/store';
import { act } from '../core/markup/act';
import { attr, html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import type { Post, User } from '../core/records';
import { LEVELS, type Level } from '../core/rules/levels';
import { LOW_SCORE } from '../core/rules/standing';
import { cards } from '../posts/cards';
import { isAnonymous, isBy } from '../posts/post-state';
import { navBar } from '../shell/frame/nav-bar';
import { avatarHTML } from '../shell/members/avatar';
import { isBlocked, isFollowing, isOfficial } from '../shell/members/follow-state';
import { genderIcon, minorTag, nameTag, titleTag } from '../shell/members/member-tags';
import { ui } from '../shell/state/ui';
import { achStrip } from './achievement-strip';
import { bioHTML } from './bio';
import { shownBirthday } from './birthday-dates';
import { levelChip, minorProfileTip, punishTags } from './chips';
import { creditHTML } from './credit';
import { heroHTML, heroName } from './hero';
import { memberLevel } from './member-level';
import { isUnread } from './open-member';
import { myStats } from './own-stats';
import { myMbti } from './personality';
import { relationHTML } from './relation-part';
import { isClosed, standingOf, warningOf } from './standing';

const SHOWN_POSTS = 6;

/** Whose page is open. The account sees itself as others do, but always up to date. */
function shownMember(): { uid: string; isMe: boolean; user: User } {
  const uid = ui.profileUid ?? 'me';
  const { me } = Store.get();
  if (!sameUid(uid, 'me')) return { uid, isMe: false, user: Store.user(uid) };
  const { posts = [], ...known } = Store.user(me.uid || 'me');
  // What others read of the birthday stands in the account's own record of it.
  const birthday = me.birthdaySelf ?? me.birthday ?? null;
  return { uid: me.uid || 'me', isMe: true, user: { ...known, ...me, birthday, posts } };
}

export function renderUserProfile(): Markup {
  const { uid, isMe, user } = shownMember();
  if (!isMe && isClosed(user)) return closedHTML(uid, user);
  const posts = postsOf(uid, user);
  const report = html`<button type="button" class="icon-btn"${act('report-user', uid)} aria-label="举报">${icon('flag')}</button>`;
  return html`
    <div class="page member-page${user.bgImg && ' has-img'}">
      ${navBar('主页', isMe ? html`<span></span>` : report)}
      <div class="scroll">
        ${headHTML(uid, isMe, user, posts)}
        ${!isMe && [warningHTML(user), lowScoreHTML(uid, user)]}
        ${minorProfileTip(user)}
        ${(posts.length > 0 || !isBlocked(uid)) && postsHTML(uid, user, posts)}
        <div class="end"></div>
      </div>
    </div>`;
}

function postsHTML(uid: string, user: User, posts: readonly Post[]): Markup {
  return html`
    <h2 class="section-head">TA 的帖子<button type="button" class="head-link"${act('my-posts', uid)}>查看全部</button></h2>
    <div class="post-gap" data-list="feed">${cards(posts.slice(0, SHOWN_POSTS))}</div>
    ${!posts.length && noPostsHTML(uid, user)}`;
}

function noPostsHTML(uid: string, { _loading }: User): Markup {
  if (!isUnread(uid)) {
    return html`<div class="empty">${icon('edit')}${_loading ? '正在加载 TA 的帖子…' : '还没有发过帖子'}</div>`;
  }
  return html`
    <div class="empty">
      ${icon('refresh')}TA 的帖子没有加载出来<small>请检查网络后再试一次</small>
      <button type="button" class="btn"${act('open-user', uid)}>重新加载</button>
    </div>`;
}

/** Anonymous ones would betray their author here. */
function postsOf(uid: string, { posts }: User): Post[] {
  const all = posts?.length ? posts : Store.get().posts.filter((post) => isBy(post, uid));
  return all.filter((post) => !isAnonymous(post) && Store.findPost(post.id));
}

function headHTML(uid: string, isMe: boolean, user: User, posts: readonly Post[]): Markup {
  const { bio, flowerReceived = 0, birthdayToday } = user;
  // Who is blocked shows nothing here: that is not to say that there is nothing.
  const likes = posts.reduce((sum, post) => sum + post.likes, 0);
  const level = levelOf(uid, isMe, user, posts.length);
  const birthday = shownBirthday(user);
  const title = titleTag(user);
  // For all others no score will ever come.
  const isAsked = API.isRemote() && !isOfficial(uid) && !isUnread(uid);
  return heroHTML(
    user,
    isMe,
    html`
      <div class="hero-top">
        ${avatarHTML(user, 'me-ring')}
        <div class="hero-who">
          ${heroName(user, '用户', [nameTag(user, isOfficial(uid)), minorTag(user)])}
          <div class="hero-meta">
            ${level ? levelChip(level, user, isMe ? undefined : ['level-info', uid]) : html`<span class="lv-chip">…</span>`}
            <span>编号 ${user.code || '------'}${user.joined ? ` · ${monthJoined(user.joined)}` : null}</span>
            ${(isMe || user.genderVisible) && genderIcon(user.gender)}
            ${punishTags(user)}
          </div>
          ${title.text && html`<div class="hero-title-row">${title}</div>`}
        </div>
      </div>
      ${bio && html`<p class="hero-bio short">${bioHTML(bio, level?.lv ?? 1)}</p>`}
      <div class="hero-chips">
        ${birthday && html`<span>🎂 ${birthday}</span>`}
        ${birthday && birthdayToday && html`<span class="ach today">今天生日</span>`}
        <span>❀ 累计收到 ${flowerReceived} 朵</span>
        ${myMbti(user, isMe)}
      </div>
      ${achStrip(user)}
      ${(user.securityScore !== undefined || isAsked) && creditHTML(uid, user)}
      <div class="hero-counts">
        ${!isBlocked(uid) && html`<span><b>${posts.length}</b> 帖子</span><span><b>${likes}</b> 获赞</span>`}
        <button type="button"${act('ach-wall')}${attr('data-uid', uid)}>${isMe ? '我的成就墙' : 'TA 的成就墙'} ›</button>
      </div>
      ${!isMe && relationHTML(uid, user)}`,
  );
}

function monthJoined(joined: number): string {
  const date = new Date(joined);
  return `${date.getFullYear()} 年 ${date.getMonth() + 1} 月加入`;
}

/** The level of the member; null while it is still on its way. */
function levelOf(
  uid: string,
  isMe: boolean,
  user: User,
  posts: number,
): Pick<Level, 'lv' | 'name'> | null {
  if (isOfficial(uid)) return LEVELS.at(-1) ?? LEVELS[0];
  const isRemote = API.isRemote();
  if (isRemote && !user.levelOverride && user._loading && !user.xp) return null;
  const known = isRemote ? (user.mutualCount ?? 0) : Store.get().friends.length;
  const friends = isMe ? myStats().friends : known;
  return memberLevel(uid, user, { posts, friends });
}

function warningHTML(user: User): Markup | null {
  const warning = warningOf(standingOf(user));
  return (
    warning &&
    html`<div class="profile-card warns">${icon('shield')}<span><b>${warning.heading}</b><small>${warning.more}</small></span></div>`
  );
}

function lowScoreHTML(uid: string, { banned, securityScore = 0 }: User): Markup | false {
  return (
    !banned &&
    securityScore > 0 &&
    securityScore < LOW_SCORE &&
    !ui.profileLowDismissed?.[uid] &&
    html`
      <div class="profile-card warns">
        ${icon('alert')}
        <span><b>该账号安全分较低（${securityScore} 分）</b><small>与对方互动时请注意保护个人信息与财产安全，涉及转账、线下见面等请谨慎判断。</small></span>
        <button type="button" class="icon-btn"${act('dismiss-low-score', uid)} aria-label="关闭">${icon('close')}</button>
      </div>`
  );
}

function closedHTML(uid: string, { code }: User): Markup {
  return html`
    <div class="page member-page closed">
      ${navBar('主页')}
      <div class="scroll">
        <div class="empty">
          ${icon('user')}
          <h2>该用户已注销</h2>
          <small>这个账号已经注销，头像、简介、帖子与成就均已清空。</small>
          <small>编号 ${code || '------'}</small>
          ${isFollowing(uid) && html`<button type="button" class="btn"${act('unfollow-user', uid)}>取消关注</button>`}
        </div>
      </div>
    </div>`;
}
