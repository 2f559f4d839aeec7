import type { EarnRule, SeasonBoard } from './record';

/** How points are earned, until the server says it otherwise. */
const USUAL: readonly EarnRule[] = [
  { id: 'listen', title: '一起听歌', desc: '每 6 分钟 +1，每天最多 60', daily: 60 },
  { id: 'checkin', title: '每日签到', desc: '每天首次签到计入澄音', daily: null },
  { id: 'post', title: '发帖', desc: '发布一条通过审核的二创帖', daily: null },
  { id: 'comment', title: '评论', desc: '认真给同好留一条评论', daily: null },
  { id: 'like', title: '获赞', desc: '帖子收到一个赞计一次回声', daily: null },
  { id: 'invite', title: '邀请', desc: '同好通过你的邀请加入', daily: null },
];

export function rulesOf({ earnRules }: SeasonBoard): readonly EarnRule[] {
  return earnRules ?? USUAL;
}
