import { act } from '../core/markup/act';
import { attr, html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { mailButton } from '../shell/frame/mail-button';
import { birthdayBanner } from '../shell/news/birthday-banner';
import { render } from '../shell/page/render';
import { ui } from '../shell/state/ui';
import { chatListHTML } from './chat-list';
import { followNoticeHTML } from './follow-card';

export function renderMessages(): Markup {
  return html`
    <div class="page is-tab">
      <header class="page-head">
        <div><span class="kicker">岚汐</span><h1>消息</h1></div>
        <div class="head-acts">
          ${mailButton()}
          <button type="button" class="icon-btn"${act('new-chat')} aria-label="发起新的会话">${icon('plus')}</button>
        </div>
      </header>
      <div class="search">
        ${icon('search')}
        <input id="chatSearch" type="search" placeholder="搜索会话" aria-label="搜索会话"
          enterkeyhint="search" autocomplete="off" data-bound value="${ui.search}">
        <button type="button" class="icon-btn" data-keep-focus${act('clear-search')}${attr('hidden', !ui.search)} aria-label="清除搜索">${icon('close')}</button>
      </div>
      ${birthdayBanner('今天是你的生日 · 点这里看看官方团队的祝福')}
      <div id="chatListWrap" class="scroll">${followNoticeHTML()}${chatListHTML()}</div>
    </div>`;
}

export function searchChats(words: string): void {
  ui.search = words;
  render();
}
