/*
 * Draws what stands in for the page when there is no overview to show: the skeleton while loading,
 * and cards for guests, lost sessions, retries and failures. All but the skeleton go through
 * `card`, which shows a pulse when it gets no button.
 */
import { html, type Markup } from '../../../core/markup/html';
import { voteClosed } from '../../../core/rules/deadlines';
import { use } from '../controls';
import { state } from '../state';

export function skeleton(): Markup {
  return html`
    <section class="tv-wait" role="status" aria-label="正在加载活动">
      <i class="skel tv-wait-tag"></i><i class="skel tv-wait-short"></i><i class="skel tv-wait-line"></i>
      <i class="skel tv-wait-card"></i><i class="skel tv-wait-low"></i>
      <p>正在加载活动…</p>
    </section>`;
}

export function guestCard(): Markup {
  // The invitation to sign in stays after the deadline, but no longer speaks of tasks and votes.
  return card(
    '登录后参与活动',
    voteClosed()
      ? '登录账号后即可查看人气榜并参与留言。'
      : '登录账号后即可领取任务票数、为家乡投票并参与留言。',
    html`<button type="button" class="btn btn-primary"${use('data-tv-login')}>去登录</button>`,
  );
}

export function authDeadCard(): Markup {
  return card(
    '登录状态已失效，请重新登录',
    '账号登录已过期，请重新登录后再参与活动。',
    html`<button type="button" class="btn btn-primary"${use('data-tv-login')}>去登录</button>`,
  );
}

export function retryCard(): Markup {
  // `isMissing` tells an event that the server does not have yet from a bad connection. No button
  // is passed, since the retry runs without the member.
  return card(
    state.isMissing ? '活动正在准备中，正在重试' : '网络不稳定，正在重试',
    `第 ${state.retryAttempt} 次重试，稍候片刻`,
  );
}

export function errorCard(): Markup {
  // Here nothing goes on by itself, so both failures offer the same button to load again.
  const again = html`<button type="button" class="btn btn-primary"${use('data-tv-retry')}>重新加载</button>`;
  return state.isMissing
    ? card('活动正在准备中', '活动还在准备，稍后再进来看看', again)
    : card('网络不太稳定', '请检查网络后，点下面按钮再试一次', again);
}

/** Without a button it tells of something that goes on by itself. */
function card(title: string, line: string, button?: Markup): Markup {
  return html`
    <section class="tv-state" role="status">
      ${!button && html`<i class="tv-pulse"></i>`}
      <h2>${title}</h2>
      <p>${line}</p>
      ${button}
    </section>`;
}
