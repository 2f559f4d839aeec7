import { cut } from '../../core/base/text';
import { attr, html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { use } from '../controls';
import { REASONS, type Reported } from './reports';

export function leaveHTML(): Markup {
  return html`
    <div class="sv-exit-mask">
      <div class="sv-dialog" role="dialog" aria-modal="true" aria-label="要离开一起听吗？">
        ${icon('music')}
        <h3>要离开一起听吗？</h3>
        <p>全服进度不会因为你的离开而暂停。你可以结束收听，也可以把它放到下方小窗，边逛边听。</p>
        <button type="button" class="sv-btn main"${use('data-exit', 'mini')}>放下小窗，继续听</button>
        <button type="button" class="sv-btn"${use('data-exit', 'end')}>结束一起听</button>
        <button type="button" class="sv-btn plain"${use('data-exit', 'stay')}>留在这里</button>
      </div>
    </div>`;
}

/** A report while the member writes it. */
export interface ReportDraft {
  about: Reported;
  reason: string;
  isSending: boolean;
}

const QUOTED = 120;

export function reportHTML({ about, reason, isSending }: ReportDraft): Markup {
  const title = about.kind === 'message' ? '举报这条聊天' : '举报这首音频';
  const account = about.targetUid
    ? `上传/发言账号：${about.by || about.targetUid}`
    : '账号信息未同步';
  return html`
    <div class="sv-report-mask">
      <div class="sv-dialog" role="dialog" aria-modal="true" aria-label="${title}">
        <h3>${title}</h3>
        <span class="sv-quote">${cut(about.content, QUOTED)}</span>
        <small>${account}</small>
        <div class="sv-reasons">${REASONS.map(
          (one) =>
            html`<button type="button" class="sv-btn ${one === reason && 'on'}"${use('data-reason', one)}${attr('aria-pressed', String(one === reason))}>${one}</button>`,
        )}</div>
        <div class="sv-report-acts">
          <button type="button" class="sv-btn plain"${use('data-rp', 'cancel')}${attr('disabled', isSending)}>取消</button>
          <button type="button" class="sv-btn main"${use('data-rp', 'send')}${attr('disabled', !reason || isSending)}>${isSending ? '提交中' : '提交举报'}</button>
        </div>
        <small>提交后会进入管理员后台，管理员可删除内容，并视情况限制上传/发言或封号。</small>
      </div>
    </div>`;
}
