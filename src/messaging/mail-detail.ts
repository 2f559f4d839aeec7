import { notifyText } from '../core/base/text';
import { ago } from '../core/base/time';
import { act } from '../core/markup/act';
import { attr, html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import type { Mail } from '../core/records';
import { navBar } from '../shell/frame/nav-bar';
import { ui } from '../shell/state/ui';
import { claimMail } from './claim-mail';
import { awardOf, findMail, senderOf } from './mail-record';

export function renderMailDetail(): Markup {
  const mail = findMail(ui.mailOpenId);
  if (!mail) {
    return html`
      <div class="page">
        ${navBar('站内邮箱')}
        <div class="empty">${icon('mail')}这封邮件已被清理</div>
      </div>`;
  }
  const { label, letter, name } = senderOf(mail);
  return html`
    <div class="page">
      ${navBar('邮件详情')}
      <div class="scroll mail-detail">
        <div class="mail-sender">
          <span class="avatar group">${letter}</span>
          <span class="row-main"><b>${label}</b><small>发件人 · ${name}</small></span>
        </div>
        <h2 class="mail-title">${mail.title || '通知'}</h2>
        <p class="mail-time">${timesOf(mail)}</p>
        ${awardHTML(mail)}
        <div class="mail-body">${notifyText(mail.body)}</div>
        ${
          mail.kind === 'reply' &&
          mail.postId &&
          html`<button type="button" class="btn wide mail-post"${act('mail-open-post', mail.postId)}>查看原帖</button>`
        }
        <p class="mail-foot">这封邮件由岚汐系统自动发送，无需回复。如需帮助，可在官方团队会话中联系。</p>
      </div>
    </div>`;
}

function timesOf({ ts }: Mail): string {
  return ts ? `${ago(ts)} · ${new Date(ts).toLocaleString('zh-CN', { hourCycle: 'h23' })}` : '';
}

function awardHTML(mail: Mail): Markup | null {
  const award = awardOf(mail);
  if (!award) return null;
  const { noun, flowers, xp, count, content, claimed } = award;
  return html`
    <section class="award">
      <h3>官方${noun} · 含 ${count} 个${noun}内容<i>${claimed ? '已收下' : '待收下'}</i></h3>
      <p class="award-items">
        ${flowers > 0 && html`<span class="award-flowers"><i>❀</i>${flowers} 朵小花</span>`}
        ${xp > 0 && html`<span class="award-xp"><i>✦</i>${xp} 点经验</span>`}
      </p>
      ${content && html`<h4>${noun}说明</h4><p class="award-about">${content}</p>`}
      <button type="button" class="btn btn-primary wide"${act('claim-mail', mail.id)}${attr('disabled', claimed || claimMail.isBusy())}>${claimed ? '已收下' : `收下${noun}`}</button>
    </section>`;
}
