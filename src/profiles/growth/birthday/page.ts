import { Store } from '../../../core/document/store';
import { act } from '../../../core/markup/act';
import { html, type Markup } from '../../../core/markup/html';
import { icon } from '../../../core/markup/icons';
import type { Birthday } from '../../../core/records';
import { navBar } from '../../../shell/frame/nav-bar';
import { GREETING, TEAM } from './prose';

/** The member's own birthday: what is known of it, and on the day itself the congratulations. */
export function renderBirthday(): Markup {
  const { birthdaySelf: birthday = {}, birthdayToday } = Store.get().me;
  const { filled = false } = birthday;
  const isToday = Boolean(birthday.today || birthdayToday);
  const date = `${birthday.text ?? ''} · ${birthday.calendar === 'lunar' ? '农历' : '公历'}`;
  return html`
    <div class="page">
      ${navBar('生日系统', TO_ZONE)}
      <div class="scroll">
        <section class="bd-banner${isToday && ' is-today'}">
          <span>BIRTHDAY · ${isToday ? '只属于你的一天' : '把这一天认真记住'}</span>
          <h2>${isToday ? '祝你生日快乐 🎂' : filled ? '这一天，已经为你留着' : '你的生日，值得被记住'}</h2>
          <small>${filled ? date : '写下生日，之后每年都不用再记'}</small>
        </section>
        ${isToday && CONGRATULATIONS}
        <div class="list gr-list bd-data">${dataRows(birthday, filled ? date : '')}</div>
        <p class="gr-hint">别人永远看不到你的出生年份；即使展示生日，也只显示月和日。${filled ? '生日日期已锁定，修改需要联系官方团队在后台调整。' : '每人仅可填写一次，请确认公历/农历和日期后再保存。'}</p>
        ${ZONE_CARD}
        ${isToday && TODAY}
        <div class="bd-foot">
          ${
            filled
              ? html`<button type="button" class="btn wide"${act('birthday-contact')}>联系官方修改生日</button>`
              : html`<button type="button" class="btn btn-primary wide"${act('edit-profile')}>去填写生日</button>`
          }
        </div>
      </div>
    </div>`;
}

const TO_ZONE = html`
  <button type="button" class="icon-btn"${act('birthday-zone')} aria-label="生日专区">${icon('gift')}</button>`;

const CONGRATULATIONS = html`
  <section class="gr-card bd-today">
    <span class="bd-sign">🎂</span>
    <div><b>今天是你的生日</b><p>经验获取 +20%（到今晚 24:00 结束）；祝福邮件已送到邮箱，内含 100 经验和 3 朵小花。</p></div>
  </section>
  <section class="gr-card bd-letter">
    <div class="gr-card-head"><b>${TEAM}</b><span class="tag">官方</span></div>
    <p>${GREETING}</p>
    <small>—— ${TEAM}</small>
  </section>`;

const ZONE_CARD = html`
  <button type="button" class="gr-card bd-zone"${act('birthday-zone')}>
    <span class="bd-sign">🎁</span>
    <span class="row-main"><b>去生日专区</b><small>看看今天谁过生日，给 TA 留一句祝福；今天生日的人也能在这里收祝福。</small></span>
    <span class="go">进入 ›</span>
  </button>`;

const TODAY = html`
  <h2 class="section-head">今天可以做什么</h2>
  <div class="list bd-list">
    ${[
      ['礼', '去生日专区收下大家写给你的祝福，也可以回复'],
      ['帖', '发帖会带一枚小小的生日标识，不显示性别'],
      ['日', '芷日计划会出现今天的生日手记'],
    ].map(
      ([sign, words]) => html`
        <div class="row"><span class="glyph">${sign}</span><span class="row-main">${words}</span></div>`,
    )}
  </div>`;

function dataRows({ filled, y, age, show }: Birthday, date: string): Markup[] {
  const rows = [
    ['生日资料', date || '还未填写'],
    filled && ['出生年份', y ? `${y} 年 · 仅自己可见` : '未填写'],
    y ? age && ['年龄', `今年 ${age} 岁`] : ['年龄', '没有填写出生年份，所以不显示年龄'],
    ['对他人展示', show === false ? '已隐藏' : '显示月和日'],
  ];
  return rows.flatMap((row) =>
    Array.isArray(row)
      ? html`<div class="row"><span class="bd-label">${row[0]}</span><span class="bd-value">${row[1]}</span></div>`
      : [],
  );
}
