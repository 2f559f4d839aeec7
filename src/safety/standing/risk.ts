import type { Me, RiskCase } from '../../core/records';

/** Whether a risk state is in force. Some servers leave an empty record behind when they lift one. */
export function secRiskOn(risk: RiskCase | null | undefined): boolean {
  if (!risk || risk.active === false) return false;
  return Boolean(risk.active || risk.caseId || risk.mode || risk.at);
}

/** What holds the account or its device back now. */
export interface RiskStates {
  /** Posting, comments and messages are paused. */
  account: boolean;
  /** Posts are looked at before others see them. */
  review: boolean;
  /** A case names the device, whether or not the server calls it active. */
  deviceNamed: boolean;
  /** The server says outright that the device is flagged. */
  deviceFlagged: boolean;
  muted: boolean;
}

export function riskStates(me: Me, now: number = Date.now()): RiskStates {
  const { riskControl, riskReview, riskDevice, muteUntil = 0 } = me;
  return {
    account: secRiskOn(riskControl),
    review: secRiskOn(riskReview),
    deviceNamed: secRiskOn(riskDevice),
    deviceFlagged: riskDevice?.active === true,
    muted: muteUntil > now,
  };
}
