/*
 * Reports a message, a letter or an answer through a dialog over the zone. The tapped control
 * names the subject, openReport copies the words around it into state.report, and the sheet is
 * drawn for as long as that is set. Choosing a reason only fills in a field; submitReport requires
 * it, marks the report busy, sends it and then clears it. What counts as sent is noted both in
 * state.reported and in the Store.
 */
import { API } from '../../../core/api';
import { Store } from '../../../core/document/store';
import { closest } from '../../../core/markup/dom';
import { attr, html, type Markup, NOTHING } from '../../../core/markup/html';
import { reportReasons } from '../../../core/rules/report-reasons';
import { sameAccount } from '../../../core/server/connection';
import { refusalOf } from '../../../core/server/request';
import { ownReport } from '../../../posts/own-report';
import type { Taps } from '../../../shell/frame/layer';
import { toast } from '../../../shell/frame/toast';
import { use } from '../controls';
import { paint } from '../layer';
import { button } from '../parts';
import { type CareState, state } from '../state';

type OpenReport = NonNullable<CareState['report']>;

/**
 * What the member reads of it stands around the control. An answer comes first, since operators judge that, and
 * brings the letter that it belongs to.
 */
function openReport(subject: string, control: HTMLElement): void {
  // Splits at the first colon: "letter:a:b" gives the kind "letter" and the id "a:b". The `s` flag
  // lets the id run over line breaks.
  const [, kind = '', targetId = ''] = /^([^:]*):?(.*)$/s.exec(subject) ?? [];
  const wordsOf = (around: string): string =>
    closest(control, around)?.querySelector('[data-md-quote]')?.textContent?.trim() ?? '';
  const [words, answer] = [wordsOf('.md-whisper, .md-letter'), wordsOf('.md-reply')];
  // Without an answer the words of the message stand alone, and if none are found the label of the
  // control takes their place.
  const content = answer ? `回复：${answer}\n原信：${words}` : words || control.textContent?.trim();
  state.report = { kind, targetId, content: content ?? '', reason: '', busy: false };
  paint();
}

export function closeReport(): void {
  state.report = null;
  paint();
}

/** A slow server must not keep the member here. */
const LONG_ENOUGH = 6000;

/** The server has it from before: only that answer was lost. */
const KNOWN = 409;

async function submitReport(): Promise<void> {
  // Held in a local variable because the member may cancel or open another report during the
  // request. The steps after it work on this object, not on whatever the state holds by then.
  const report = state.report;
  if (!report?.kind || !report.reason || report.busy) return;
  report.busy = true;
  paint();
  // Taken before the request, so that the check after it can tell whether the account has changed.
  const isMine = sameAccount();
  const { kind, targetId, content, reason } = report;
  // Counts as sent when the server accepts, when it answers 409, or when 6000 ms pass first:
  // setTimeout hands its third argument, true, to `done`. Another refusal or failure within that
  // time gives false.
  const isSent = await Promise.race([
    API.report(kind, targetId, reason, content, content, '', '').then(
      () => true,
      (error: unknown) => refusalOf(error).status === KNOWN,
    ),
    new Promise<boolean>((done) => setTimeout(done, LONG_ENOUGH, true)),
  ]);
  // After a change of account nothing is noted, cleared or said.
  if (!isMine()) return;
  // Also runs if the sheet was closed meanwhile, since the report has gone out all the same.
  if (isSent) keep(report);
  // Whoever has opened another one meanwhile goes on with that.
  if (state.report === report) state.report = null;
  toast(isSent ? '举报已提交，感谢反馈' : '举报提交失败，请稍后重试');
  paint();
}

const LABELS: ReadonlyMap<string, string> = new Map([
  ['treehole', '树洞留言'],
  ['letter', '匿名信'],
  ['letter_reply', '匿名信的回复'],
]);

/** The phone remembers what it has reported. */
function keep({ kind: type, targetId, content, reason }: OpenReport): void {
  // Must have the same form as the target in reportButton, which looks it up here to disable its
  // button.
  state.reported.push(`${type}:${targetId}`);
  const typeLabel = LABELS.get(type) ?? '';
  Store.pushReport(ownReport({ type, typeLabel, targetId, content, reason }));
}

export function reportSheetHTML(): Markup {
  if (!state.report) return NOTHING;
  const { content, reason, busy } = state.report;
  return html`
    <div class="md-mask" id="mdReportMask">
      <div class="md-dialog" role="dialog" aria-modal="true" aria-label="举报这条内容">
        <h3>举报这条内容</h3>
        <div class="md-dialog-in">
          <blockquote>${content || '该内容'}</blockquote>
          <div class="md-opts" role="radiogroup" aria-label="举报理由">
            ${reportReasons('msg').map(
              (one) => html`
                <button type="button" class="md-opt ${one === reason && 'on'}"${use('data-md-reason', one)}
                  role="radio" aria-checked="${String(one === reason)}">${one}</button>`,
            )}
          </div>
        </div>
        <div class="md-acts">
          ${button('#mdReportCancel', '取消', busy && '取消')}
          <button type="button" class="btn btn-primary"${use('#mdReportSubmit')}${attr('disabled', !reason || busy)}>${busy ? '提交中…' : '提交举报'}</button>
        </div>
      </div>
    </div>`;
}

export const reportTaps = {
  'data-md-report': openReport,
  'data-md-reason'(reason) {
    if (state.report) state.report.reason = reason;
    paint();
  },
  '#mdReportCancel': closeReport,
  '#mdReportSubmit': () => submitReport(),
} satisfies Taps;
