import { type ActionName, act } from '../core/markup/act';
import { attr, type Child, html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import type { User } from '../core/records';
import {
  BLOCKED,
  isBlocked,
  isFollower,
  isFollowing,
  isMutual,
  isOfficial,
  quotaState,
} from '../shell/members/follow-state';
import { shownBirthday } from './birthday-dates';
import { type Standing, standingOf } from './standing';

/** What the account can do about a member whose page it sees, and how the two stand to each other. */
export function relationHTML(uid: string, user: User): Markup {
  const standing = standingOf(user);
  return html`
    <div class="hero-acts">${buttonsOf(uid, standing)}${greetingOf(uid, user)}</div>
    ${tipOf(uid, standing)}`;
}

type Kind = 'main' | 'side' | 'off';

function button(kind: Kind, words: string, action: ActionName, uid: string): Markup {
  const classes = { main: 'btn btn-primary', side: 'btn on-photo', off: 'btn on-photo off' }[kind];
  return html`<button type="button" class="${classes}"${act(action, uid)}>${words}</button>`;
}

function buttonsOf(uid: string, standing: Standing): Child {
  if (isOfficial(uid)) return button('main', '发消息', 'open-chat-direct', uid);
  if (isBlocked(uid)) return button('side', '解除拉黑', 'unblock-user', uid);
  const more = html`<button type="button" class="btn on-photo more"${act('user-more', uid)} aria-label="更多">${icon('more')}</button>`;
  if (isMutual(uid)) {
    const write = standing.cannotBeWritten ? 'dm-blocked' : 'open-chat-direct';
    return [
      button('main', '发消息', write, uid),
      button('side', '取消关注', 'unfollow-user', uid),
      more,
    ];
  }
  return [followButton(uid, standing), messageButton(uid, standing), more];
}

function followButton(uid: string, { cannotBeFollowed }: Standing): Markup {
  if (isFollowing(uid)) return button('side', '已关注 · 取消', 'unfollow-user', uid);
  return cannotBeFollowed
    ? button('off', '对方账号已被限制关注', 'safety-follow-tip', uid)
    : button('main', '关注', 'do-follow', uid);
}

function messageButton(uid: string, { cannotBeWritten }: Standing): Markup {
  if (cannotBeWritten) return button('off', '发消息', 'dm-blocked', uid);
  const kind = isFollowing(uid) ? 'main' : 'side';
  if (quotaState(uid).ok) return button(kind, '发消息', 'open-chat-direct', uid);
  // Who has to follow back is whoever does not follow yet.
  const words = isFollower(uid) ? '回关后可发送' : '对方回关后可发送';
  return button(kind, words, 'dm-rule', uid);
}

function greetingOf(uid: string, user: User): Markup | false {
  return (
    !isOfficial(uid) &&
    Boolean(user.birthdayToday && shownBirthday(user)) &&
    html`<button type="button" class="btn on-photo greet"${act('birthday-greet', uid)}${attr('data-name', user.name ?? '')}>🎂 祝你生日快乐</button>`
  );
}

function tipOf(uid: string, standing: Standing): Markup | null {
  if (isOfficial(uid)) {
    return tip('官方团队账号，默认与所有用户互相关注；不可解除关注或拉黑。');
  }
  if (isBlocked(uid)) return tip(BLOCKED);
  const { banned, muted, postBlocked } = standing;
  if (banned || muted || postBlocked) return null;
  if (isMutual(uid)) return tip('你们已互相关注，可以自由发送私信。');
  const reply = quotaState(uid).ok ? '；你也可以先回复一条消息' : '';
  const words = isFollower(uid)
    ? `对方关注了你，回关后即可自由私信${reply}。`
    : isFollowing(uid)
      ? '你已关注对方，等待对方回关即可自由私信。'
      : '互相关注后可自由私信；未互关前仅可发送 1 条。';
  return html`<button type="button" class="hero-tip"${act('dm-rule')}>${icon('help')}${words}</button>`;
}

function tip(words: string): Markup {
  return html`<p class="hero-tip">${words}</p>`;
}
