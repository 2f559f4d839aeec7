import { API } from '../core/api';
import { excerpt, plain } from '../core/base/text';
import { ago } from '../core/base/time';
import { act } from '../core/markup/act';
import { html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import type { Mail } from '../core/records';
import { navBar } from '../shell/frame/nav-bar';
import { longList } from '../shell/page/long-list';
import { failedHTML } from '../shell/page/source';
import { ui } from '../shell/state/ui';
import { awardOf, mailList, mailName, senderOf } from './mail-record';
import { mailbox } from './mailbox';

export function renderMail(): Markup {
  const readAll = html`<button type="button" class="icon-btn"${act('mail-read-all')} aria-label="全部标为已读">${icon('check')}</button>`;
  return html`
    <div class="page">
      ${navBar('站内邮箱', readAll)}
      <div class="scroll">
        <h2 class="section-head">通知与回复</h2>
        ${mailsHTML()}
        <p class="mail-rule">${icon('shield')}处理类通知只发送给当事账号，且保留 30 天。</p>
      </div>
    </div>`;
}

function mailsHTML(): Markup {
  if (API.isRemote() && !ui.mails) {
    return mailbox.state === 'failed' ? failedHTML(mailbox.name, '邮件没有加载出来') : WAITING;
  }
  const mails = mailList();
  if (!mails.length) {
    return html`<div class="empty">${icon('mail')}邮箱是空的<small>回复提醒、举报处理结果、认证通知会送到这里</small></div>`;
  }
  return html`<div class="list mail-list" data-list="mails">${longList('mails', mails, mailName, mailItem, HEIGHT)}</div>`;
}

const WAITING = html`
  <div class="list mail-wait" aria-label="正在读取邮件">
    ${[1, 2, 3].map(() => html`<div class="row"><span class="row-main"><i class="skel"></i><i class="skel"></i><i class="skel"></i></span></div>`)}
  </div>`;

const PREVIEW = 90;
/** The height of a mail in the list (px). */
const HEIGHT = 112;

function mailItem(mail: Mail): Markup {
  const award = awardOf(mail);
  const body = plain(mail.body);
  return html`
    <button type="button" class="${mail.read ? 'row mail-item' : 'row mail-item unread'}"${act('mail-open', mailName(mail))}>
      <span class="row-main">
        <span class="mail-from">${senderOf(mail).label}</span>
        <b>${mail.title || '通知'}</b>
        ${mail.category && html`<span class="mail-category">${mail.category}</span>`}
        ${
          award &&
          html`<span class="mail-award">官方${award.noun} · 含 ${award.count} 个${award.noun}内容<i>${award.claimed ? '已收下' : '待收下'}</i></span>`
        }
        <small>${excerpt(body, PREVIEW)}</small>
        <time>${ago(mail.ts)}</time>
      </span>
      ${!mail.read && html`<span class="mail-dot" role="img" aria-label="未读"></span>`}
    </button>`;
}
