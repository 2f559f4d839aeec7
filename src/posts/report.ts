import './report.css';
import { cut, notifyText } from '../core/base/text';
import { Store } from '../core/document/store';
import { html } from '../core/markup/html';
import { reportReasons } from '../core/rules/report-reasons';
import { openDialog } from '../shell/frame/dialog';
import { objectionPlace } from '../shell/frame/objection';
import { openSheet } from '../shell/frame/sheet';
import { wordsIn } from '../shell/words/words';
import type { ReportSubject } from './services';
import { placeOf, submitReport } from './submit-report';

/** A report names the part that it is about, then the reason, then whatever the member wants to add. */
export function reportSheet(subject: ReportSubject): void {
  const { label, content = '' } = subject;
  let chosen = '';
  openDialog({
    title: '你要举报哪部分内容？',
    html: html`
      ${label && html`<p class="rp-label">${label}</p>`}
      ${content && html`<blockquote class="rp-quote">${cut(notifyText(content), 120)}</blockquote>`}
      ${partsOf(subject).map((part) => html`<button type="button" class="rp-choice" aria-pressed="false"><i></i>${part}</button>`)}
      <p class="rp-tip">必须勾选具体内容，后台只会看到你勾选的部分。</p>`,
    okText: '这是我要举报的',
    onOpen(dialog) {
      const choices = dialog.querySelectorAll('.rp-choice');
      for (const choice of choices) {
        choice.addEventListener('click', () => {
          chosen = choice.textContent ?? '';
          for (const one of choices) {
            one.classList.toggle('on', one === choice);
            one.setAttribute('aria-pressed', String(one === choice));
          }
        });
      }
    },
    validate: () => (chosen ? undefined : '请先勾选要举报的具体内容'),
    onOk: () => askReason({ ...subject, content: withScope(content, chosen) }),
  });
}

function partsOf({ kind, hasVideo }: ReportSubject): string[] {
  switch (kind) {
    case 'post':
      return ['帖子文字', '帖子图片', ...(hasVideo ? ['帖子视频'] : []), '整条帖子'];
    case 'comment':
      return ['这条评论'];
    case 'msg':
      return ['这条消息'];
    case 'avatar':
      return ['这张头像'];
    case 'user':
      return ['用户名 / 昵称', '该用户'];
    case 'birthday_wish':
      return ['这条生日祝福'];
    default:
      return ['该会话'];
  }
}

function withScope(content: string, part: string): string {
  return content ? `${content}（举报范围：${part}）` : part;
}

function askReason(subject: ReportSubject): void {
  openSheet({
    title: '选择举报理由',
    items: reportReasons(subject.kind).map((reason) => ({
      label: reason,
      icon: 'flag',
      onClick: () => askReportDetail(subject, reason),
    })),
  });
}

/** The keyboard comes up by itself; nothing has to be written. */
const FOCUS_AFTER = 60;

function askReportDetail(subject: ReportSubject, reason: string): void {
  openDialog({
    title: '补充举报信息（选填）',
    html: html`
      <p class="rp-label">举报理由：${reason}</p>
      <textarea id="repDetail" class="dialog-input" maxlength="200" rows="4" aria-label="补充说明"
        placeholder="可以补充具体情况，例如哪一句是水帖、谁在刷屏、发生了什么，最多 200 字">${wordsIn(placeOf(subject))}</textarea>
      ${objectionPlace()}
      <p class="rp-tip">选填；不填写也可以直接提交。后台会同时看到举报理由和补充说明。</p>`,
    place: placeOf(subject),
    okText: '提交举报',
    onOpen(dialog) {
      setTimeout(() => dialog.querySelector('textarea')?.focus(), FOCUS_AFTER);
    },
    onOk: (detail) => submitReport(subject, reason, detail.trim()),
    otherwise: '举报提交失败，请稍后重试',
  });
}

export function reportUserSheet(uid: string): void {
  const { name = '', photo } = Store.user(uid);
  openSheet({
    title: `举报 ${name || '该用户'}`,
    items: [
      {
        label: '举报用户名 / 昵称',
        icon: 'flag',
        danger: true,
        onClick: () =>
          reportSheet({
            kind: 'user',
            targetId: uid,
            label: name,
            uid,
            content: `用户名：${name}`,
          }),
      },
      {
        label: '举报头像',
        icon: 'image',
        danger: true,
        onClick: () =>
          reportSheet({
            kind: 'avatar',
            targetId: uid,
            label: `${name} 的头像`,
            uid,
            content: `头像：${photo ? '用户上传的图片' : '系统默认头像配色'}`,
          }),
      },
    ],
  });
}
