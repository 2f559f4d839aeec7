import { Store } from '../../core/document/store';
import type { Me } from '../../core/records';
import { openDialog } from '../frame/dialog';
import { whenFree } from '../frame/when-free';
import { go } from '../page/navigate';

const SHOWN_AFTER = 700;

/** The case whose notice waits for its turn. */
let awaited = '';

/** Announces a new risk case once, also across restarts. */
export function noteRiskCase(me: Me): void {
  const key = caseKey(me);
  if (!key) me.riskNoticeKey = '';
  const isNew = key !== me.riskNoticeKey;
  if (isNew && key !== awaited) announce(key);
  awaited = isNew ? key : '';
}

/** A penalty often comes with a notice of its own, which is read first. */
function announce(key: string): void {
  whenFree(() => {
    awaited = '';
    const { me } = Store.get();
    // The case may be closed by now, or the account signed out.
    if (caseKey(me) !== key || me.riskNoticeKey === key) return;
    // Noted only now, for the phone may end the app while the notice still waits.
    me.riskNoticeKey = key;
    Store.save();
    showRiskNoticeDialog();
  }, SHOWN_AFTER);
}

function caseKey({ riskControl, riskReview }: Me): string {
  if (riskControl) return `c:${riskControl.caseId || 1}`;
  return riskReview ? `r:${riskReview.caseId || 1}` : '';
}

function showRiskNoticeDialog(): void {
  const { riskControl } = Store.get().me;
  openDialog({
    title: riskControl ? '账号已进入安全管控' : '设备风控提醒',
    desc: explain(riskControl),
    okText: '去安全中心查看',
    cancelText: '知道了',
    onOk: () => go('security'),
  });
}

function explain(control: Me['riskControl']): string {
  if (!control) {
    return '由于您的设备存在风险，您的账号已进入风控模式，发帖需要经管理员审核后才能公开。管理员解除设备风控后会自动恢复；风险管控只有 1 次申诉机会。';
  }
  if (control.mode === 'abuse') {
    return '系统检测到您的账号存在异常批量发布行为，为保障社区安全，已限制您的发言功能。可在「安全中心」查看管控状态；风险管控只有 1 次申诉机会。';
  }
  return '由于您的账号短时间内受到多次举报，为保障您的账号安全，已限制您的发言功能。可在「安全中心」查看管控状态；风险管控只有 1 次申诉机会。';
}
