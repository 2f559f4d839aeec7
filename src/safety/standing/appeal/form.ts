/*
 * Shows the appeal form for one kind of penalty and sends it. A pending or used-up appeal ends in
 * a notice instead. While the form is open, typing and the picture upload both write to the draft,
 * and submission reads the draft rather than the page. The draft is dropped after success or a
 * plain cancel, but survives a failed attempt.
 */
import { API } from '../../../core/api';
import { byId } from '../../../core/markup/dom';
import { html, type Markup } from '../../../core/markup/html';
import type { AppealKind, AppealState, Restriction } from '../../../core/records';
import { sameAccount } from '../../../core/server/connection';
import { type Objection, openDialog } from '../../../shell/frame/dialog';
import { objectionPlace } from '../../../shell/frame/objection';
import { toast } from '../../../shell/frame/toast';
import { refreshSelf } from '../../../shell/sync/self-refresh';
import { restrictionAlertHTML, secUntilText } from '../restrictions';
import { appealDraft, forgetAppealDraft, keepAppealDraft } from './draft';
import { bindAppealEvidenceUpload, isUploadingEvidence } from './evidence';
import { APPEAL_LABELS, coveredBy, secAppealInfo } from './kinds';
import { openNotice } from './notice';

const NOTES: Readonly<Record<AppealKind, string>> = {
  risk: '请说明情况并提交申诉。风险管控只有 1 次申诉机会，审核通过后会解除账号或设备风控；审核不通过会通过站内邮箱告知结果。',
  mute: '请说明情况并提交申诉。审核通过后会解除禁言；审核不通过会通过站内邮箱告知结果。',
  restrict:
    '请说明情况并提交申诉。本类型覆盖账号当前全部功能限制；审核通过后会解除对应限制，若限制来自安全分，安全分会恢复到可用范围。',
};

export function secAppealForm(state: AppealState, kind: AppealKind): void {
  const { pending, remaining } = secAppealInfo(state, kind);
  if (pending) {
    openNotice('申诉正在审核', '您已有正在审核的申诉，请勿重复提交。审核结果会通过站内邮箱通知。');
    return;
  }
  // Checked after the pending case, so an appeal under review is reported as such even when it
  // used the last attempt.
  if (remaining <= 0) {
    openNotice(
      '申诉次数已用尽',
      '您的申诉次数已用尽，经复审维持原判；若您有其他意见，可联系官方团队。',
    );
    return;
  }
  // Set as soon as a submission begins and not reset on failure, so closing the dialog after a
  // failed attempt keeps the draft for next time.
  let wasSent = false;
  openDialog({
    title: APPEAL_LABELS[kind],
    className: 'sec-appeal-dialog',
    html: formHTML(state, kind, remaining),
    okText: '提交申诉',
    cancelText: '取消',
    onOpen(dialog) {
      bindAppealEvidenceUpload(kind, dialog);
      // typed() returns only the two texts, so each keystroke leaves the picture stored by the
      // upload untouched.
      dialog.addEventListener('input', () => keepAppealDraft(kind, typed()));
    },
    validate: validateAppealForm,
    onOk() {
      wasSent = true;
      return submitAppealForm(kind);
    },
    // What could not be sent waits for a better line.
    onCancel() {
      if (!wasSent) forgetAppealDraft(kind);
    },
    otherwise: '提交失败，请稍后重试',
  });
}

function formHTML(state: AppealState, kind: AppealKind, remaining: number): Markup {
  // Without matching restrictions the list is empty and the alert is left out. The count in the
  // form looks ahead to after this submission: with 2 attempts remaining it says 1.
  const items = secAppealRestrictions(state, kind);
  const { reason, evidence } = appealDraft(kind);
  return html`
    <p class="dialog-desc">${NOTES[kind]}</p>
    ${items.length > 0 && restrictionAlertHTML('账号违规，已被限制下列内容', items, secUntilText)}
    <p class="sec-left">${
      kind === 'risk'
        ? '风险管控只有 1 次申诉机会，本次提交后将不能再申诉。'
        : `同一处罚最多 2 次申诉机会，本次提交后还剩 ${remaining - 1} 次。`
    }</p>
    <label class="field">
      <span class="field-label">申诉说明（至少 8 个字）</span>
      <textarea id="secAppealText" class="input" rows="4" maxlength="500"
        placeholder="请描述当时的情况、你认为被误判的原因，以及可以证明的材料。">${reason}</textarea>
    </label>
    ${objectionPlace()}
    <div class="field">
      <span class="field-label">补充证明材料（选填，可上传 1 张图片）</span>
      <div id="secAppealPicture" class="sec-up"></div>
      <textarea id="secAppealEvidence" class="input" rows="2" maxlength="500" aria-label="文字材料"
        placeholder="也可以填写相关链接、时间地点等文字材料">${evidence}</textarea>
    </div>
    <p class="hint">图片仅用于本次申诉核查，请勿上传密码、验证码或他人隐私信息。</p>`;
}

/** What this appeal would lift. A mute may only say beside the list when it ends. */
export function secAppealRestrictions(state: AppealState, kind: AppealKind): Restriction[] {
  const items = coveredBy(kind, state.restrictions);
  const { mutedUntil = 0 } = state;
  // Spreads each item into a new object, so the state passed in keeps its own values. An item with
  // until 0 takes mutedUntil; one with its own end keeps it.
  return kind === 'mute'
    ? items.map((item) => ({ ...item, until: item.until || mutedUntil }))
    : items;
}

/**
 * Falls back to empty strings when the text areas are not on the page.
 */
function typed(): { reason: string; evidence: string } {
  return {
    reason: byId('secAppealText', HTMLTextAreaElement)?.value ?? '',
    evidence: byId('secAppealEvidence', HTMLTextAreaElement)?.value ?? '',
  };
}

const SHORTEST = 8;

function validateAppealForm(): Objection | undefined {
  // Spaces at either end do not count: seven characters and a blank are still too short.
  if (typed().reason.trim().length < SHORTEST) {
    return { field: 'secAppealText', words: '请至少填写 8 个字的申诉说明。' };
  }
  // The picture address enters the draft only when the upload ends, so sending earlier would leave
  // the picture out.
  return isUploadingEvidence()
    ? { field: 'secAppealFile', words: '证明材料正在上传，请稍候再提交。' }
    : undefined;
}

/** Words by which the server says that another attempt would change nothing. */
const FINAL = /审核|重复|次数|禁言|功能|限制/;

async function submitAppealForm(kind: AppealKind): Promise<void> {
  const isMine = sameAccount();
  // Text and picture address share one field, separated by a line break. Text "a" with picture "p"
  // goes out as "a", a break, then "p"; if one is empty, the other stands alone without a break.
  const { reason, evidence, picture } = appealDraft(kind);
  try {
    await API.securityAppealSubmit({
      type: kind,
      reason: reason.trim(),
      evidence: [evidence.trim(), picture].filter(Boolean).join('\n'),
    });
  } catch (error) {
    if (!isMine()) return;
    // An earlier attempt may have arrived, and only its answer been lost.
    void refreshSelf(true);
    // An error thrown on rejects the dialog's onOk. One whose message matches FINAL becomes a
    // notice and ends normally, yet the draft stays, because forgetting it comes only after
    // success.
    if (!(error instanceof Error) || !FINAL.test(error.message)) throw error;
    openNotice('暂时无法提交', error.message);
    return;
  }
  if (!isMine()) return;
  forgetAppealDraft(kind);
  toast('申诉已提交，官方审核后会通过站内邮箱通知你');
  void refreshSelf(true);
}
