import type {
  AppealAllowance,
  AppealKind,
  AppealState,
  Restriction,
  Security,
} from '../../../core/records';

/** The order in which they are offered. */
export const APPEAL_KINDS: readonly AppealKind[] = ['risk', 'mute', 'restrict'];

export const APPEAL_LABELS: Readonly<Record<AppealKind, string>> = {
  risk: '风险管控申诉',
  mute: '禁言申诉',
  restrict: '功能受限申诉',
};

/** Each restriction is lifted by one kind of appeal. */
function kindOf({ key }: Restriction): AppealKind {
  if (key === 'mute') return 'mute';
  return key === 'riskControl' || key === 'riskReview' ? 'risk' : 'restrict';
}

export function coveredBy(kind: AppealKind, items: readonly Restriction[] = []): Restriction[] {
  return items.filter((item) => kindOf(item) === kind);
}

/** What may still be appealed. The server names it once a penalty is in force. */
export function secAppealInfo(
  { appeals }: Security | AppealState,
  kind: AppealKind,
): AppealAllowance {
  return appeals?.[kind] ?? { remaining: kind === 'risk' ? 1 : 2, pending: false, lastResult: '' };
}
