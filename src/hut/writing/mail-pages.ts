import { cut } from '../../core/base/text';
import { monthDay } from '../../core/base/time';
import { type ActionName, act } from '../../core/markup/act';
import { html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { paneHTML, paragraphs } from '../parts';
import { ensure } from '../state/state';
import {
  ALL_LETTERS,
  isRead,
  letterBody,
  letterDate,
  letterUnlocked,
  mailUnreadCount,
} from './letters';

const EXCERPT = 64;

/** Notices of the house, and the letters that have come, the newest first. */
export function mailPage(): Markup {
  const { mailNotices } = ensure();
  const count = letterUnlocked();
  const letters = ALL_LETTERS.slice(0, count).map((letter, i) =>
    itemHTML('zhiri-letter', i, !isRead(i), letter.t, letterBody(i), letterDate(i)),
  );
  const notices = mailNotices.map(({ id, read, title, body, ts }) =>
    itemHTML('zhiri-notice', id, !read, title, body, ts),
  );
  return paneHTML(
    {
      title: '信箱',
      sub: '芷歌写给你的信',
      back: ['zhiri-phone', '回到手机'],
      side: html`<span class="row-val">${mailUnreadCount()} 封未读</span>`,
      cls: 'zhiri-mail-page',
    },
    html`
      <div class="scroll zhiri-pane">
        <div class="zhiri-tip"><b>放在手机里的信</b>不是日记。芷歌会把你们聊过的事、小屋里的日子，慢慢写成一封长信。</div>
        ${notices.length > 0 && html`<h2 class="section-head">小屋通知</h2><div class="list inset">${notices}</div>`}
        <h2 class="section-head">芷歌的信</h2>
        <div class="list inset">${letters.reverse()}</div>
        <p class="zhiri-note">已经写了 ${count} 封，后面还会慢慢写。每封信都不一样。</p>
      </div>`,
  );
}

function itemHTML(
  action: ActionName & ('zhiri-letter' | 'zhiri-notice'),
  id: string | number,
  isNew: boolean,
  title: string,
  body: string,
  ts: number,
): Markup {
  const wax =
    action === 'zhiri-letter'
      ? html`<i class="zhiri-wax">芷</i>`
      : html`<i class="zhiri-wax sys">!</i>`;
  return html`
    <button type="button" class="row zhiri-text zhiri-letter ${isNew && 'unread'}"${act(action, id)}>
      ${wax}<span class="row-main"><b>${title}<time>${monthDay(ts)}</time></b><small>${cut(body.replace(/\s+/g, ' '), EXCERPT)}…</small></span>${icon('chevronRight', 'chev')}
    </button>`;
}

/** The open letter; the mailbox when it has not come yet. */
export function letterPage(): Markup {
  const i = Number(ensure().mailOpen) || 0;
  const letter = ALL_LETTERS[i];
  if (!letter || i >= letterUnlocked()) return mailPage();
  return sheetPage(
    '芷歌的信',
    `${monthDay(letterDate(i))} · 第 ${i + 1} 封`,
    html`
      <article class="zhiri-sheet">
        <header><b>给 ${ensure().name || '你'}</b>${monthDay(letterDate(i))}</header>
        <h2>${letter.t}</h2>
        ${paragraphs(letterBody(i))}
        <footer>—— 檀芷歌</footer>
      </article>`,
    '想写的时候，她会再写一封',
  );
}

/** The open notice; the mailbox when newer ones have pushed it out. */
export function noticePage(): Markup {
  const { mailNotices, mailOpen } = ensure();
  const notice = mailNotices.find(({ id }) => id === mailOpen);
  if (!notice) return mailPage();
  const day = monthDay(notice.ts);
  return sheetPage(
    '小屋通知',
    day,
    html`
      <article class="zhiri-sheet notice">
        <header><b>芷日计划</b>${day}</header>
        <h2>${notice.title}</h2>
        <p>${notice.body}</p>
      </article>`,
  );
}

function sheetPage(title: string, sub: string, sheet: Markup, last = ''): Markup {
  return paneHTML(
    { title, sub, back: ['zhiri-mail', '回到信箱'], cls: 'zhiri-letter-page' },
    html`
      <div class="scroll zhiri-pane">
        ${sheet}
        <footer class="zhiri-end">${last && html`<span>${last}</span>`}<button type="button" class="btn small"${act('zhiri-mail')}>回信箱</button></footer>
      </div>`,
  );
}
