/**
 * Decides which reasons a member can pick from when reporting something. Each kind of thing has
 * its own list, two kinds of messages share one, and a kind that is not listed gets the list of
 * posts.
 */
export const REPORT_REASONS: readonly string[] = [
  '水帖 / 无意义内容',
  '刷屏 / 重复发帖',
  '侵犯版权 / 未经授权搬运',
  '色情低俗',
  '人身攻击 / 辱骂',
  '引战 / 不友善',
  '头像或资料图片不当',
  '广告引流',
  '冒充他人',
  '其他违规内容',
];

const MESSAGE_REASONS: readonly string[] = [
  '骚扰 / 辱骂',
  '色情低俗',
  '广告引流',
  '引战 / 不友善',
  '冒充他人',
  '其他违规内容',
];

const REPORT_REASONS_BY_KIND = {
  post: REPORT_REASONS,
  comment: [
    '水军评论 / 无意义刷屏',
    '人身攻击 / 辱骂',
    '引战 / 不友善',
    '色情低俗',
    '广告引流',
    '冒充他人',
    '其他违规内容',
  ],
  msg: MESSAGE_REASONS,
  chat: MESSAGE_REASONS,
  user: ['用户名 / 昵称不当', '冒充他人', '广告引流', '其他违规内容'],
  avatar: ['头像图片不当', '色情低俗', '冒充他人', '其他违规内容'],
  birthday_wish: [
    '骚扰 / 冒犯',
    '人身攻击 / 辱骂',
    '色情低俗',
    '广告引流',
    '引战 / 不友善',
    '其他违规内容',
  ],
  verify: ['认证材料不实', '冒充他人', '其他违规内容'],
} as const satisfies Record<string, readonly string[]>;

type ReportKind = keyof typeof REPORT_REASONS_BY_KIND;

/** The reasons offered for a kind of reported thing; those of posts for a kind without its own. */
export function reportReasons(kind: string): string[] {
  // A copy, so a caller who changes the list does not change it for the next one.
  return [...REPORT_REASONS_BY_KIND[isReportKind(kind) ? kind : 'post']];
}

/**
 * Looks among the record's own keys: `in` would also accept inherited names such as "constructor".
 */
function isReportKind(kind: string): kind is ReportKind {
  return Object.keys(REPORT_REASONS_BY_KIND).includes(kind);
}
