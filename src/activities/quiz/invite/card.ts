import { html, type Markup, NOTHING } from '../../../core/markup/html';
import { icon } from '../../../core/markup/icons';
import { use } from '../controls';
import type { Invite } from '../records';
import { state } from '../state';

/** What the member can do about invitations today, when there is anything. */
export function inviteCardHTML(invite: Invite): Markup {
  if (state.data?.open !== true) return NOTHING;
  const { status, role, token, link, canAccept, canCreate, message } = invite;
  const isWaiting = status === 'pending' && role === 'inviter';
  const inHand = state.inviteToken;
  if (status === 'accepted') return doneCard(message);
  if (inHand && canAccept && inHand !== token) return acceptCard(isWaiting);
  if (isWaiting) return waitingCard(link);
  return canCreate ? createCard() : NOTHING;
}

interface Card {
  className: string;
  kicker: string;
  title: string;
  pill: string;
  words: string;
  foot: Markup;
}

function card({ className, kicker, title, pill, words, foot }: Card): Markup {
  return html`
    <section class="qz-invite-card ${className}">
      ${icon(className === 'done' ? 'check' : 'users')}
      <small>${kicker}</small>
      <h2>${title}</h2>
      <span class="qz-pill">${pill}</span>
      <p>${words}</p>
      ${foot}
    </section>`;
}

function doneCard(message: string): Markup {
  return card({
    className: 'done',
    kicker: '邀请成功',
    title: message || '双方各增加 1 次答题机会',
    pill: '已到账',
    words:
      '今天最多可以答 2 次；日榜按当天最好的一轮，总榜按每天最好的一轮累计，同一天的两轮不会相加。',
    foot: rewardRow,
  });
}

export const rewardRow: Markup = html`
  <div class="qz-reward"><span>你<b>+1 次</b></span><span>好友<b>+1 次</b></span></div>`;

function acceptCard(hasOwnLink: boolean): Markup {
  return card({
    className: 'accept',
    kicker: '收到好友邀请',
    title: '接受邀请，双方各增加 1 次答题机会',
    pill: '+1 次',
    words: hasOwnLink
      ? '你已经生成过自己的邀请链接；也可以接受这位好友的邀请，双方各 +1，今天总次数仍为 2 次。'
      : '接受后今天最多可以答 2 次；你不能再邀请别人，也不能接受其他邀请。',
    foot:
      state.inviteBusy === 'accept'
        ? html`<button type="button" class="btn" disabled>正在接受…</button>`
        : html`<button type="button" class="btn"${use('data-qz-accept-invite')}>接受邀请</button>`,
  });
}

function waitingCard(link: string): Markup {
  return card({
    className: 'is-pending',
    kicker: '邀请好友 · 双方加次',
    title: '把链接发给好友，接受后双方各加 1 次',
    pill: '等待接受',
    words:
      '好友点开链接会直接进入岚汐；如果还没安装，会先看到邀请页，安装完成后点「打开岚汐 · 接受邀请」继续。你也可以接受好友发给你的邀请，双方仍各 +1。',
    foot: html`
      <div class="qz-link">
        ${linkField(link)}
        <button type="button" class="btn"${use('data-qz-copy-invite', link)}>复制</button>
      </div>`,
  });
}

export function linkField(link: string): Markup {
  return html`<input class="qz-link-field" value="${link}" readonly aria-label="邀请链接">`;
}

function createCard(): Markup {
  return card({
    className: 'is-create',
    kicker: '邀请好友 · 双方加次',
    title: '今天还可以邀请 1 位好友',
    pill: '+1 次',
    words: '生成专属链接，好友打开并接受后，你们各增加 1 次答题机会。每人每天只能邀请或接受一次。',
    foot:
      state.inviteBusy === 'create'
        ? html`<button type="button" class="btn" disabled>正在生成…</button>`
        : html`<button type="button" class="btn"${use('data-qz-create-invite')}>生成邀请链接</button>`,
  });
}

/** What has become of the invitation in hand. */
export function inviteNoticeHTML(): Markup {
  const { inviteNotice } = state;
  return inviteNotice
    ? html`<section class="qz-paper qz-notice" role="status"><h2>邀请状态</h2><p>${inviteNotice}</p></section>`
    : NOTHING;
}
