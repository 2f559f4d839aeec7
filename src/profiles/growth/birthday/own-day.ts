import { ago, HOUR, MIN } from '../../../core/base/time';
import { act } from '../../../core/markup/act';
import { emojiHTML } from '../../../core/markup/emoji';
import { html, type Markup } from '../../../core/markup/html';
import type { BirthdayZone, ReceivedWish } from '../../../core/records';
import { avatarHTML } from '../../../shell/members/avatar';
import { capsuleHTML } from './capsule';
import { readPlan } from './plan';
import { GIFTS, LETTER, STEPS, TEAM } from './prose';

/** The birthday ends at midnight in China, wherever the phone is. It is as old as the reply. */
export function timeLeft(serverTime: number): string {
  const minute = Math.floor((serverTime + 8 * HOUR) / MIN) % (24 * 60);
  const left = 24 * 60 - 1 - minute;
  return `${Math.floor(left / 60)} 小时 ${left % 60} 分`;
}

/** What only the member whose birthday it is finds in the zone. */
export function ownDayHTML(zone: BirthdayZone): Markup {
  const left = timeLeft(zone.serverTime);
  return html`
    <section class="gr-card bd-today">
      <span class="bd-sign">🎂</span>
      <div><b>今天是我的生日</b><p>${zone.birthdayText} · 今天还剩 ${left}</p></div>
    </section>
    <div class="bz-counts own">
      <span><b>${zone.wishesReceived.length}</b>收到祝福</span>
      <span><b>+20%</b>经验加成</span>
      <span><b>24:00</b>生日结束</span>
    </div>
    ${inboxHTML(zone.wishesReceived)}
    ${planHTML()}
    ${capsuleHTML(zone.capsule)}
    <h2 class="section-head">今天，你可以拥有<small>生日当天限定</small></h2>
    <div class="bz-gifts">${GIFTS.map(([sum, name, about]) => html`<div class="gr-card"><b>${sum}</b><span>${name}</span><small>${about}</small></div>`)}</div>
    <div class="bz-bar"><span>00:00 生日开始</span><b>现在 · 还剩 ${left}</b><span>24:00 生日结束</span></div>
    ${LETTER_CARD}`;
}

function inboxHTML(wishes: readonly ReceivedWish[]): Markup {
  return html`
    <div class="list bz-inbox">
      ${
        wishes.length
          ? wishes.map(wishHTML)
          : html`<p class="gr-hint">还没有收到祝福。等大家路过生日专区，就会把话留在这里。</p>`
      }
    </div>
    <p class="gr-hint">这些祝福只有你能在专区里看到；遇到不适内容可以直接举报，官方团队会在后台受理。</p>`;
}

function wishHTML(wish: ReceivedWish): Markup {
  return html`
    <div class="row bz-wish">
      ${avatarHTML(wish)}
      <div class="row-main"><b>${wish.name || '同好'}</b><small>${ago(wish.ts)}</small><p>${emojiHTML(wish.text)}</p></div>
      <button type="button" class="btn small quiet"${act('bday-wish-report', wish.id)}>举报</button>
    </div>`;
}

function planHTML(): Markup {
  const plan = readPlan();
  const done = plan.filter(Boolean).length;
  return html`
    <h2 class="section-head">今天的小仪式<small>做完一件，就点一下　<span id="bdayPlanDone">${done}</span>/${STEPS.length}</small></h2>
    <div class="list bd-list">
      ${STEPS.map(
        ([sign, title, words], i) => html`
          <button type="button" class="row bz-step${plan[i] && ' on'}" aria-pressed="${plan[i] ? 'true' : 'false'}"${act('bday-plan-toggle', i)}>
            <span class="bd-sign">${sign}</span><span class="row-main"><b>${title}</b><small>${words}</small></span><i class="bz-tick"></i>
          </button>`,
      )}
    </div>`;
}

const LETTER_CARD = html`
  <section class="gr-card bd-letter">
    <span class="eyebrow">FROM 岚汐</span><small>只在你生日这天打开</small>
    <h3>今天，想把这几句话留给你</h3>
    ${LETTER.map((words) => html`<p>${words}</p>`)}
    <small>—— ${TEAM}</small>
  </section>`;
