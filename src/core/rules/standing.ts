import { localTime } from '../base/time';
import type { Me, RiskCase, User } from '../records';

/** Below it others are warned of the account. */
export const LOW_SCORE = 75;

/** The bands of the security score, by the score from which each begins. */
const LEVELS: readonly [from: number, label: string][] = [
  [90, '优秀'],
  [LOW_SCORE, '良好'],
  [50, '受限'],
];

/** What a score is called while the server gives it no name of its own. */
export function secScoreLevel(score: number): string {
  return LEVELS.find(([from]) => score >= from)?.[1] ?? '高风险';
}

/** Whether a risk state is in force. Some servers leave an empty record behind when they lift one. */
export function secRiskOn(risk: RiskCase | null | undefined): boolean {
  if (!risk || risk.active === false) return false;
  return Boolean(risk.active || risk.caseId || risk.mode || risk.at);
}

/** A mute counts until its end: a record that was kept meanwhile still says "muted". */
export function isMuted({ muted = false, muteUntil = 0 }: User, now = Date.now()): boolean {
  return muteUntil ? muteUntil > now : muted;
}

/**
 * Why the account may not do this at the moment, though it is neither banned nor muted; empty when it may.
 * The server would refuse it, but only after the member has seen it stand there.
 */
export function pauseOf(me: Me, what: 'post' | 'comment' | 'message', now = Date.now()): string {
  const { riskControl, postBlockUntil = 0, msgBlockUntil = 0 } = me;
  if (secRiskOn(riskControl)) {
    return '账号已进入管控模式，发帖、评论与私信已暂停。可在安全中心提交申诉。';
  }
  if (what === 'post' && postBlockUntil > now) {
    return `您已被限制发帖。结束时间：${localTime(postBlockUntil)}`;
  }
  return what === 'message' && msgBlockUntil > now
    ? `您已被限制发送消息。结束时间：${localTime(msgBlockUntil)}`
    : '';
}
