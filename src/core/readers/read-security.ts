/*
 * Reads the standing of an account, what can be appealed, and the community's totals from values
 * of unknown shape. Tables drive the larger records, while small entries such as restrictions are
 * built field by field; both the standing and the appeal state use the same restriction, risk and
 * appeal readers. The score decides most: without one there is no standing, and the level is
 * derived from it when none was sent.
 */
import { type Fields, flag, isRecord, number, record, text, texts } from '../base/read';
import type {
  AppealAllowance,
  AppealState,
  Punishment,
  Restriction,
  RiskCase,
  ScoreChange,
  ScorePart,
  Security,
  SecurityStats,
} from '../records';
import { secScoreLevel } from '../rules/standing';
import {
  type FieldReaders,
  fill,
  flagField,
  listField,
  numberField,
  textField,
  time,
  timeField,
} from './read-fields';

const RISK_CASE: FieldReaders<RiskCase> = {
  id: textField,
  caseId: textField,
  mode: textField,
  active: flagField,
  at: timeField,
};

/** A risk state of the account or the device; null when there is none. */
export function readRiskCase(value: unknown): RiskCase | null {
  // Starts from an empty record, so no field is made up for a case that was sent without it.
  return isRecord(value) ? fill<RiskCase>({}, value, RISK_CASE) : null;
}

/**
 * The list readers are handed over while this table is being built, before their code is reached.
 * That works because they are function declarations; as constants further down they would throw on
 * load.
 */
const SECURITY: FieldReaders<Security> = {
  score: numberField,
  level: textField,
  violations: numberField,
  banned: flagField,
  muted: flagField,
  riskControl: readRiskCase,
  riskReview: readRiskCase,
  riskDevice: readRiskCase,
  breakdown: listField(readScorePart),
  restrictions: listField(readRestriction),
  appeals: readAppeals,
  history: listField(readScoreChange),
  punishments: listField(readPunishment),
  scoreCap: numberField,
  scoreBeforeCap: numberField,
  inactivityDays: numberField,
  inactivityPenalty: flagField,
  emailPenalty: flagField,
};

/** Without a score the record says nothing, unless the score is known from elsewhere. */
export function readSecurity(value: unknown, known?: number): Security | null {
  if (!isRecord(value)) return null;
  // The known score is used only if none can be read from the record. A sent 0 is a score and wins
  // over a known 90.
  const sent = numberField(value.score) ?? known;
  if (sent === undefined) return null;
  // Keeps the score within 0 to 100: 130 becomes 100, and -5 becomes 0.
  const score = Math.min(100, Math.max(0, sent));
  const security = fill(blankSecurity(), value, SECURITY);
  // The limited score must come after the spread, or the raw one that the table read would replace
  // it. A level in words that was sent wins over the derived one.
  return { ...security, score, level: text(value.level) || secScoreLevel(score) };
}

/** The standing of an account that nothing else is known of. */
export function blankSecurity(score = 100): Security {
  return { score, level: secScoreLevel(score), violations: 0, banned: false };
}

const APPEAL_STATE: FieldReaders<AppealState> = {
  riskControl: readRiskCase,
  riskReview: readRiskCase,
  muted: flagField,
  mutedUntil: timeField,
  restrictions: listField(readRestriction),
  restrictItems: listField(readRestriction),
  appeals: readAppeals,
};

/** What can be appealed now. An empty reply says that nothing can. */
export function readAppealState(value: unknown): AppealState {
  return fill<AppealState>({}, record(value), APPEAL_STATE);
}

function readScorePart(value: unknown): ScorePart | null {
  if (!isRecord(value)) return null;
  return {
    key: text(value.key),
    label: text(value.label),
    value: number(value.value),
    detail: text(value.detail),
  };
}

function readRestriction(value: unknown): Restriction | null {
  if (!isRecord(value)) return null;
  return {
    key: text(value.key),
    label: text(value.label),
    title: text(value.title),
    until: time(value.until),
    permanent: flag(value.permanent),
    source: text(value.source),
    threshold: number(value.threshold),
  };
}

/**
 * Spreading false adds nothing, so a kind of appeal that was not sent has no key at all. The
 * numbers 1, 2 and 2 are the attempts assumed when a record does not state its own: an empty risk
 * record leaves 1, an empty mute record 2.
 */
function readAppeals(value: unknown): Security['appeals'] {
  if (!isRecord(value)) return undefined;
  const { risk, mute, restrict } = value;
  return {
    ...(isRecord(risk) && { risk: readAllowance(risk, 1) }),
    ...(isRecord(mute) && { mute: readAllowance(mute, 2) }),
    ...(isRecord(restrict) && { restrict: readAllowance(restrict, 2) }),
  };
}

function readAllowance(value: Fields, remaining: number): AppealAllowance {
  return {
    remaining: number(value.remaining, remaining),
    pending: flag(value.pending),
    lastResult: text(value.lastResult),
  };
}

function readScoreChange(value: unknown): ScoreChange | null {
  if (!isRecord(value)) return null;
  return {
    title: text(value.title),
    value: number(value.value),
    detail: text(value.detail),
    ts: time(value.ts),
    by: text(value.by),
  };
}

function readPunishment(value: unknown): Punishment | null {
  if (!isRecord(value)) return null;
  return {
    labels: texts(value.labels),
    title: text(value.title),
    note: text(value.note),
    ts: time(value.ts),
    source: text(value.source),
  };
}

/** What the whole community has done against abuse. */
export function readSecurityStats(value: unknown): SecurityStats | undefined {
  // Gives undefined where the other readers give null, which fits the optional securityStats of
  // the stored document.
  if (!isRecord(value)) return undefined;
  return {
    registerBlocks: number(value.registerBlocks),
    contentBlocks: number(value.contentBlocks),
    waterArmyBans: number(value.waterArmyBans),
    reports: number(value.reports),
    handled: number(value.handled),
    pendingReview: number(value.pendingReview),
  };
}
