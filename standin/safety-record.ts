import { DAY } from './days';
import type { AppealKind, Member } from './records';
import type { World } from './world';

interface Restriction {
  key: string;
  label: string;
  title: string;
  until: number;
  permanent: boolean;
  source: string;
  threshold?: number;
}

const FOREVER = 3650 * DAY;

const COUNTS_FOR = 180 * DAY;

/** What is taken from the full score or has come back, each with its reason. */
function breakdownOf(world: World, member: Member) {
  const rows = member.scoreLog
    .filter(({ ts }) => ts > world.now() - COUNTS_FOR)
    .map(({ title, value, detail }) => ({ key: 'penalty', label: title, value, detail }));
  if (!member.securityEmail || member.emailPenalty) {
    const [label, detail] = member.emailPenalty
      ? ['处罚期间绑定安全邮箱', '处罚解除后重新绑定可恢复']
      : ['未绑定安全邮箱', '非处罚期间绑定可恢复'];
    rows.push({ key: 'email', label, value: -10, detail });
  }
  return rows;
}

/** A restriction holds the score down while it lasts. */
function ceilingOf({ riskControl, riskReview }: Member): number {
  if (riskControl) return 90;
  return riskReview ? 95 : 100;
}

function earnedBy(world: World, member: Member): number {
  const sum = breakdownOf(world, member).reduce((all, row) => all + row.value, 100);
  return Math.max(0, Math.min(100, sum));
}

export function scoreOf(world: World, member: Member): number {
  return Math.min(earnedBy(world, member), ceilingOf(member));
}

export function scoreLevel(score: number): string {
  return score >= 90 ? '优秀' : score >= 75 ? '良好' : score >= 50 ? '受限' : '高风险';
}

export function restrictionsOf(world: World, member: Member): Restriction[] {
  const now = world.now();
  const list: Restriction[] = [];
  const add = (key: string, label: string, until: number, source = 'penalty') => {
    const permanent = until > now + FOREVER / 2;
    list.push({ key, label, title: label, until: permanent ? 0 : until, permanent, source });
  };
  if (member.banned) add('ban', '登录后的全部互动', now + FOREVER);
  if (member.muteUntil > now) add('mute', '禁止发言、评论与私信', member.muteUntil);
  if (member.postBlockUntil > now) add('post', '禁止发帖', member.postBlockUntil);
  if (member.msgBlockUntil > now) add('msg', '禁止发送消息', member.msgBlockUntil);
  if (member.riskControl) add('riskControl', '暂停发帖、评论与私信', 0, 'risk');
  if (member.riskReview) add('riskReview', '发帖先审核后公开', 0, 'deviceRisk');
  const score = scoreOf(world, member);
  const limits: [number, string, string][] = [
    [90, 'video', '视频帖与视频消息'],
    [75, 'scorePost', '发帖'],
    [50, 'scoreTalk', '评论、点赞与私信'],
  ];
  for (const [threshold, key, label] of limits) {
    if (score < threshold) {
      const title = `安全分低于 ${threshold} 分`;
      list.push({ key, label, title, until: 0, permanent: false, source: 'score', threshold });
    }
  }
  return list;
}

/** How often one penalty may be appealed. */
export const MOST_APPEALS: Readonly<Record<AppealKind, number>> = { risk: 1, mute: 2, restrict: 2 };

export function allowances({ appeals }: Member): Record<AppealKind, object> {
  const left = (kind: AppealKind) => {
    const { used, pending, lastResult } = appeals[kind];
    return { remaining: Math.max(0, MOST_APPEALS[kind] - used), pending, lastResult };
  };
  return { risk: left('risk'), mute: left('mute'), restrict: left('restrict') };
}

/** The security record as the security centre reads it. */
export function safetyRecord(world: World, member: Member) {
  const score = scoreOf(world, member);
  return {
    score,
    level: scoreLevel(score),
    violations: member.punishments.length,
    banned: member.banned,
    muted: member.muteUntil > world.now(),
    riskControl: member.riskControl,
    riskReview: member.riskReview,
    breakdown: breakdownOf(world, member),
    restrictions: restrictionsOf(world, member),
    appeals: allowances(member),
    history: member.scoreLog.slice(0, 15),
    punishments: member.punishments.slice(0, 20),
    scoreCap: ceilingOf(member),
    scoreBeforeCap: earnedBy(world, member),
    inactivityDays: 0,
    inactivityPenalty: false,
    emailPenalty: member.emailPenalty,
  };
}
