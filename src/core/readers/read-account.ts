import { isRecord, number, record, text } from '../base/read';
import type { FollowNotice, Me, XpLogEntry } from '../records';
import {
  countField,
  type FieldReaders,
  fill,
  flagField,
  listField,
  nameOf,
  numberField,
  textField,
  textsField,
  time,
  timeField,
  uidsField,
} from './read-fields';
import { readFlowerLogEntry, readFlowerTask } from './read-flowers';
import { readMyReport } from './read-report';
import { readRiskCase, readSecurity } from './read-security';
import { readBirthday, USER } from './read-user';

export const ME: FieldReaders<Me> = {
  ...USER,
  pass: textField,
  lastCheckin: textField,
  checkinDays: textsField,
  checkinToday: flagField,
  checkinTotal: countField,
  xpDay: numberField,
  xpWeek: numberField,
  xpDayKey: textField,
  xpWeekKey: textField,
  xpLog: listField(readXpLogEntry),
  serverDay: textField,
  phoneDay: textField,
  flowers: countField,
  flowerLog: listField(readFlowerLogEntry),
  flowerTasks: listField(readFlowerTask),
  flowerXpStep: numberField,
  flowerXpReward: numberField,
  featuredMin: numberField,
  featuredXp: numberField,
  nameChanges: countField,
  nameQuota: countField,
  avatarChanges: countField,
  avatarQuota: countField,
  bgChanges: countField,
  bgQuota: countField,
  inviteCode: textField,
  inviteCodeUsed: textField,
  birthdaySelf: (value) => readBirthday(value) ?? undefined,
  birthdayLocked: flagField,
  // An age that may no longer be shown arrives as null, which is not the same as not at all.
  birthdayAge: (value) => (value === null ? 0 : numberField(value)),
  securityEmail: textField,
  securityEmailAt: timeField,
  reportStats: readReportStats,
  myReports: listField(readMyReport),
  riskDevice: readRiskCase,
  riskNoticeKey: textField,
  following: uidsField,
  followers: uidsField,
  followNotices: listField(readFollowNotice),
  blocked: uidsField,
  favs: textsField,
};

/**
 * What the server sent of the signed-in account. A missing field was not sent, which for most of them
 * means that the stored value stays.
 */
export type AccountReply = Partial<Me> & { friends?: string[] };

const REPLY: FieldReaders<AccountReply> = { ...ME, friends: uidsField };

export function readAccount(value: unknown): AccountReply | null {
  if (!isRecord(value)) return null;
  const reply = fill<AccountReply>({}, value, REPLY);
  // The same score and level may stand in two places; the security record is the newer one.
  const standing = record(value.security);
  const score = numberField(standing.score) ?? reply.securityScore;
  const level = text(standing.level) || reply.securityLevel;
  // A score that cannot be read is no good one; a record without any speaks of other things.
  const security = readSecurity(value.security, score ?? (standing.score ? 0 : 100));
  const today = textField(value.today);
  // The reply to a sign-in has its own name for it.
  const checked = reply.checkinToday ?? flagField(value.checkedToday);
  return {
    ...reply,
    ...(score !== undefined && { securityScore: score }),
    ...(level && { securityLevel: level }),
    ...(security && { security }),
    ...(today && { serverDay: today }),
    ...(checked !== undefined && { checkinToday: checked }),
  };
}

function readXpLogEntry(value: unknown): XpLogEntry | null {
  if (!isRecord(value)) return null;
  return {
    type: text(value.type),
    label: text(value.label),
    days: number(value.days),
    ts: time(value.ts),
    amount: number(value.amount),
    before: number(value.before),
    after: number(value.after),
  };
}

function readReportStats(value: unknown): Me['reportStats'] {
  if (!isRecord(value)) return undefined;
  return {
    total: number(value.total),
    success: number(value.success),
    pending: number(value.pending),
  };
}

function readFollowNotice(value: unknown): FollowNotice | null {
  if (!isRecord(value) || !text(value.uid)) return null;
  return {
    uid: text(value.uid),
    name: nameOf(value.name),
    avatar: number(value.avatar),
    photo: text(value.photo),
    ts: time(value.ts),
  };
}
