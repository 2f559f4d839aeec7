import type { Me } from '../../core/records';
import { secRiskOn } from '../../core/rules/standing';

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
  /** Something else than risk control keeps the member from posting, commenting or writing. */
  limited: boolean;
}

/** Below this score nobody may post. */
const POSTS_FROM = 75;

export function riskStates(me: Me, now: number = Date.now()): RiskStates {
  const { riskControl, riskReview, riskDevice, muteUntil = 0 } = me;
  const { postBlockUntil = 0, msgBlockUntil = 0, security } = me;
  return {
    account: secRiskOn(riskControl),
    review: secRiskOn(riskReview),
    deviceNamed: secRiskOn(riskDevice),
    deviceFlagged: riskDevice?.active === true,
    muted: muteUntil > now,
    limited:
      Math.max(muteUntil, postBlockUntil, msgBlockUntil) > now ||
      (security?.score ?? 100) < POSTS_FROM,
  };
}
