/*
 * Leads from a tap to the right appeal form. It fetches the current penalties, then opens the form
 * of the wanted kind directly or works out which kinds are in force. None gives a notice, one goes
 * straight to its form, and several open a dialog of choices. A choice there runs the
 * security-appeal action, which comes back through this start and reads the state afresh.
 */
import { API } from '../../../core/api';
import { act } from '../../../core/markup/act';
import { html, type Markup } from '../../../core/markup/html';
import { readAppealState } from '../../../core/readers/read-security';
import type { AppealKind, AppealState } from '../../../core/records';
import { openDialog } from '../../../shell/frame/dialog';
import { overlayOpen } from '../../../shell/frame/overlay';
import { endToast, toast } from '../../../shell/frame/toast';
import { hideWait, showWait } from '../../../shell/frame/wait';
import { once } from '../../../shell/page/once';
import { ui } from '../../../shell/state/ui';
import { secAppealForm } from './form';
import { APPEAL_KINDS, APPEAL_LABELS, coveredBy } from './kinds';
import { openNotice } from './notice';

/** Begins an appeal of one kind, or of what is in force. The server knows best what that is. */
export const securityAppealStart = once(async (isMine, wanted: string) => {
  if (!API.isRemote()) {
    openNotice('账号状态正常', '当前为本地体验模式，未连接服务器，暂不需要申诉。');
    return;
  }
  toast('正在读取账号处罚状态');
  const wait = showWait();
  let isAwaited = false;
  // The wait display is taken down on failure as well as success. A rejection still passes on, so
  // the checks below run only after a reply.
  const reply = await API.securityAppeal().finally(() => {
    isAwaited = hideWait(wait);
  });
  // Whoever has turned to something else is not interrupted.
  if (!isMine() || !isAwaited || ui.view !== 'security' || overlayOpen()) return;
  endToast();
  const state = readAppealState(reply);
  // Anything that is not a known kind, such as 'auto', finds nothing here and leads to chooseKind.
  // A named kind skips the test of what is in force.
  const kind = APPEAL_KINDS.find((one) => one === wanted);
  if (kind) secAppealForm(state, kind);
  else chooseKind(state);
}, '读取处罚状态失败，请稍后重试');

function chooseKind(state: AppealState): void {
  // The count serves twice: above zero it puts this kind in force, and it is the number shown in
  // the choice dialog.
  const features = coveredBy('restrict', state.restrictItems).length;
  const inForce: Record<AppealKind, boolean> = {
    risk: Boolean(state.riskControl || state.riskReview),
    mute: Boolean(state.muted),
    restrict: features > 0,
  };
  // Keeps the order of APPEAL_KINDS. With a mute and two feature limits, first is 'mute', others
  // holds 'restrict', and the dialog opens.
  const [first, ...others] = APPEAL_KINDS.filter((kind) => inForce[kind]);
  if (!first) {
    openNotice('账号状态正常', '账号当前没有生效中的处罚，无需申诉。请继续保持良好的社区行为。');
  } else if (!others.length) {
    secAppealForm(state, first);
  } else {
    secAppealTypeDialog([first, ...others], features);
  }
}

function secAppealTypeDialog(kinds: readonly AppealKind[], features: number): void {
  const about: Record<AppealKind, string> = {
    risk: '账号举报管控 / 设备风控，只有 1 次申诉机会',
    mute: '解除发言、评论与私信限制，同一处罚最多 2 次',
    restrict: `${features} 项功能限制，同一处罚最多 2 次`,
  };
  openDialog({
    title: '选择申诉类型',
    className: 'sec-appeal-type-dialog',
    html: html`
      ${kinds.map((kind) => kindHTML(kind, about[kind]))}
      <p class="hint">两种限制互相独立，可以先申诉其中一种，处理完再申诉另一种。</p>`,
    okText: '取消',
    cancelText: '',
  });
}

function kindHTML(kind: AppealKind, about: string): Markup {
  return html`
    <button type="button" class="sec-kind" ${act('security-appeal', kind)}>
      <b>${APPEAL_LABELS[kind]}</b><small>${about}</small><span>去申诉</span>
    </button>`;
}
