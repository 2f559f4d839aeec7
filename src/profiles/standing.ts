import type { User } from '../core/records';
import { isMuted } from '../core/rules/standing';

/** What a member may do at the moment, and what others may do with them. */
export interface Standing {
  banned: boolean;
  muted: boolean;
  postBlocked: boolean;
  cannotBeFollowed: boolean;
  cannotBeWritten: boolean;
  inRiskControl: boolean;
  inRiskReview: boolean;
}

export function standingOf(user: User, now = Date.now()): Standing {
  const banned = Boolean(user.banned);
  const muted = isMuted(user, now);
  const postBlocked = Boolean(user.postBlocked) || (user.postBlockUntil ?? 0) > now;
  return {
    banned,
    muted,
    postBlocked,
    cannotBeFollowed: Boolean(user.followBlocked) || banned || muted || postBlocked,
    cannotBeWritten: Boolean(user.messageBlocked) || banned || muted,
    inRiskControl: Boolean(user.riskControl),
    inRiskReview: Boolean(user.riskReview),
  };
}

/** What visitors are told of it; null when there is nothing to tell. */
export function warningOf(standing: Standing): { heading: string; more: string } | null {
  const { banned, muted, postBlocked, inRiskControl, inRiskReview } = standing;
  if (banned) {
    return {
      heading: '该账号已被封禁',
      more: '对方账号已被限制关注，也无法接收私信；已关注的关系不会自动取消。',
    };
  }
  if (muted) {
    return {
      heading: postBlocked ? '该账号已被禁言，并限制发帖' : '该账号已被禁言',
      more: '对方账号已被限制关注，并暂时无法接收私信；已关注的关系不会自动取消。',
    };
  }
  if (postBlocked) {
    return {
      heading: '该账号已被限制发帖',
      more: '对方账号已被限制关注，但仍可发送私信；已关注的关系不会自动取消。',
    };
  }
  if (!inRiskControl && !inRiskReview) return null;
  return {
    heading: inRiskControl ? '该账号正在风控审核中' : '该账号发帖正在审核中',
    more: '对方账号近期被举报或触发风控，发帖需先经管理员审核；审核通过前内容不公开。',
  };
}

/** Closed accounts keep their code; the server renames some of them instead of saying so. */
export function isClosed({ deleted, name = '' }: User): boolean {
  return Boolean(deleted) || /^(该?用户)?已注销/.test(name.trim());
}
