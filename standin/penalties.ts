import { refuse } from './http';
import type { Member } from './records';
import { scoreOf } from './safety-record';
import type { World } from './world';

/** Refuses what a penalty forbids: posting, or talking (comments and messages). */
export function mayTalk(world: World, member: Member, what: 'post' | 'comment' | 'message'): void {
  const now = world.now();
  const score = scoreOf(world, member);
  if (member.banned) refuse(403, '您的账号已被封禁，当前无法发言', { banned: true });
  if (member.muteUntil > now) refuse(403, '您已被禁言，暂时不能发言');
  if (member.riskControl) refuse(403, '账号处于风险管控中，暂时不能发言');
  if (what === 'post' && member.postBlockUntil > now) refuse(403, '您已被限制发帖');
  if (what === 'post' && score < 75) refuse(403, '安全分低于 75 分，暂时不能发帖');
  if (what === 'message' && member.msgBlockUntil > now) refuse(403, '您已被限制发送消息');
  if (score < 50) refuse(403, '安全分低于 50 分，暂时只能浏览');
}
