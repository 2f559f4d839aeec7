import type { Me } from '../../../core/records';
import { XP_RULES } from '../../../core/rules/levels';

export interface Earning {
  label: string;
  about?: string;
  value: string;
  /** How much of a limit is used up, from 0 to 1. */
  used?: number;
}

/** What experience comes from, and what the account has got of it. */
export function earnings({ xpDay = 0, xpWeek = 0 }: Me): readonly Earning[] {
  const { post, like, friend, checkin, day, week } = XP_RULES;
  return [
    {
      label: '发布帖子',
      about: '发布后官方审核确认不是水帖，才发放经验',
      value: `+${post} / 篇`,
    },
    {
      label: '迎新季话题帖',
      about: '带 #迎新季 且审核通过，活动期间 +10，仍受每日 / 每周上限',
      value: '+10 / 篇',
    },
    { label: '帖子被点赞 / 评论', value: `+${like} / 次` },
    { label: '新增互关好友', value: `+${friend} / 人` },
    { label: '每日签到', value: `+${checkin} / 天` },
    {
      label: '每日经验上限',
      about: `今天已获得 ${xpDay} / 上限 ${day}`,
      value: `${xpDay} / ${day}`,
      used: xpDay / day,
    },
    {
      label: '每周经验上限',
      about: `本周已获得 ${xpWeek} / 上限 ${week}`,
      value: `${xpWeek} / ${week}`,
      used: xpWeek / week,
    },
    { label: '认证账号', value: '+10%（官方账号 +20%）' },
    { label: '升级通知', value: '站内邮件' },
  ];
}
