import { excerpt } from '../../core/base/text';
import { monthDay } from '../../core/base/time';
import { act } from '../../core/markup/act';
import { attr, html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { NAMELESS } from '../coins/wallet';
import { fullLabel, weekday } from '../day/days';
import { wxClass } from '../day/weather';
import { paneHTML, paragraphs } from '../parts';
import { ensure } from '../state/state';
import { diarySnapshot, lineHTML, PAGES, plain, writtenCount } from './diary';

const EXCERPT = 54;

/** Her diary: a cover and the pages written so far, the newest first. */
export function listPage(): Markup {
  const written = writtenCount();
  const newestFirst = Array.from({ length: written }, (_, i) => written - 1 - i);
  return paneHTML(
    {
      title: '芷日手记',
      sub: html`<span class="zhiri-name">${ensure().name || NAMELESS}</span> · 已经写下 ${written} 篇`,
      back: ['zhiri-room', '回到小屋'],
      side: html`<button type="button" class="head-link"${act('zhiri-rename')}>称呼</button>`,
      cls: 'zhiri-diary-page',
    },
    html`
      <div class="scroll zhiri-pane">
        <div class="zhiri-cover"><small>檀芷歌 · 手记</small><b>芷日计划</b><span>不赶日子，想写才写</span></div>
        <div class="list inset">
          ${newestFirst.map(entryHTML)}
          ${written < PAGES && html`<p class="zhiri-blank"><b>后面的页还空着</b>芷歌想写的时候，才会多一页。</p>`}
        </div>
        <footer class="zhiri-end"><span>写给已经发生的日子</span><button type="button" class="btn small"${act('zhiri-room')}>回到小屋</button></footer>
      </div>`,
  );
}

function entryHTML(i: number): Markup {
  const { ts, title, body } = diarySnapshot(i);
  return html`
    <button type="button" class="row zhiri-text zhiri-entry ${i in ensure().read && 'read'}"${act('zhiri-read', i)}>
      <time><b>${monthDay(ts)}</b>${weekday(ts)}</time><span class="row-main"><b>${title}</b><small>${excerpt(plain(body), EXCERPT)}</small></span>${icon('chevronRight', 'chev')}
    </button>`;
}

/** The page that is open; beyond the written ones the newest. */
export function readPage(): Markup {
  const i = Math.min(ensure().idx, writtenCount() - 1);
  const { ts, title, wx, body } = diarySnapshot(i);
  const newer = i + 1 < writtenCount();
  return paneHTML(
    {
      title,
      sub: fullLabel(ts),
      back: ['zhiri-diary', '返回日记本'],
      side: html`<span class="row-val">${wx}</span>`,
      cls: 'zhiri-read-page',
    },
    html`
      <div class="scroll zhiri-pane">
        <article class="zhiri-sheet zhiri-leaf">
          <header><b>芷日手记</b>${monthDay(ts)}</header>
          <h2>${title}</h2>
          ${wx && html`<p class="zhiri-air"><i class="zhiri-wx-dot ${wxClass({ text: wx })}"></i>${wx}</p>`}
          ${paragraphs(body, lineHTML)}
          <footer>—— 檀芷歌<i class="zhiri-seal">芷</i></footer>
        </article>
      </div>
      <nav class="zhiri-pages" data-steps>
        <button type="button"${i > 0 ? act('zhiri-read', i - 1) : attr('disabled', true)}>‹ 上一篇</button>
        <button type="button"${act('zhiri-diary')}>日记本</button>
        <button type="button"${newer ? act('zhiri-read', i + 1) : attr('disabled', true)}>${newer ? '下一篇 ›' : '已经是最近一篇'}</button>
      </nav>`,
  );
}
