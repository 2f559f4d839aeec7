/** A restriction in force, such as a mute. */
export interface Restriction {
  /** "mute", "riskControl", "riskReview", or the feature that is restricted. */
  key: string;
  label: string;
  title: string;
  /** 0 when it has no end. */
  until: number;
  permanent: boolean;
  source: string;
  /** With source "score": the score below which it applies. */
  threshold: number;
}

export type AppealKind = 'risk' | 'mute' | 'restrict';

/** What the current penalty of one kind still allows. */
export interface AppealAllowance {
  remaining: number;
  pending: boolean;
  lastResult: string;
}

/** The penalties in force and what they still allow, asked for when a member wants to appeal. */
export interface AppealState {
  riskControl?: RiskCase | null;
  riskReview?: RiskCase | null;
  muted?: boolean;
  mutedUntil?: number;
  restrictions?: Restriction[];
  /** The same restrictions, for choosing what to appeal. */
  restrictItems?: Restriction[];
  appeals?: Security['appeals'];
}

export interface ScorePart {
  key: string;
  label: string;
  value: number;
  detail: string;
}

export interface ScoreChange {
  title: string;
  value: number;
  detail: string;
  ts: number;
  by: string;
}

export interface Punishment {
  labels: string[];
  title: string;
  note: string;
  ts: number;
  source: string;
}

/** The account's standing, as the server computes it. */
export interface Security {
  score: number;
  level: string;
  violations: number;
  banned: boolean;
  muted?: boolean;
  riskControl?: RiskCase | null;
  riskReview?: RiskCase | null;
  riskDevice?: RiskCase | null;
  breakdown?: ScorePart[];
  restrictions?: Restriction[];
  appeals?: Partial<Record<AppealKind, AppealAllowance>>;
  history?: ScoreChange[];
  punishments?: Punishment[];
  scoreCap?: number;
  scoreBeforeCap?: number;
  inactivityDays?: number;
  inactivityPenalty?: boolean;
  emailPenalty?: boolean;
}

export interface RiskCase {
  id?: string;
  caseId?: string;
  mode?: string;
  active?: boolean;
  at?: number;
}

export interface SecurityStats {
  registerBlocks: number;
  contentBlocks: number;
  waterArmyBans: number;
  reports: number;
  handled: number;
  pendingReview: number;
}
