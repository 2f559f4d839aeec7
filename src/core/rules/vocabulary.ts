import { G } from '../base/app';
import { TOOL_HOUSE, TOOL_LIVE } from '../base/settings';

/** Gradients of the built-in avatars; a member's `avatar` is an index into them. */
export const AVATARS: readonly (readonly [string, string])[] = [
  ['#5B92FF', '#2F6BFF'],
  ['#FF9E62', '#FF6B6B'],
  ['#5EE0A8', '#10B981'],
  ['#C58BFF', '#8B5CF6'],
  ['#FCC94A', '#F59E0B'],
  ['#6ADCF5', '#0EA5E9'],
  ['#FFA1B4', '#F43F5E'],
  ['#A3B0C4', '#64748B'],
];

/** "全部" stands for no filter. */
const TOPICS: readonly string[] = [
  '全部',
  '二创作品',
  '调音交流',
  'MMD',
  '绘画',
  '素材分享',
  '求助',
  '公告',
];

/** Of a season that is over, though servers may still list them. */
const PAST_TOPICS = ['迎新季', '迎新'];

export function topics(): string[] {
  const listed = G.ui?.topics?.filter((topic) => !PAST_TOPICS.includes(topic));
  return listed?.length ? listed : [...TOPICS];
}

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
  return [...REPORT_REASONS_BY_KIND[isReportKind(kind) ? kind : 'post']];
}

function isReportKind(kind: string): kind is ReportKind {
  return Object.keys(REPORT_REASONS_BY_KIND).includes(kind);
}

export interface Penalty {
  /** What the server calls it. */
  readonly k: string;
  readonly label: string;
  /** -1 for without end. */
  readonly hours?: number;
}

export const PENALTIES: readonly Penalty[] = [
  { k: 'warn', label: '警告并记录' },
  { k: 'mute1', label: '禁言 1 天', hours: 24 },
  { k: 'mute7', label: '禁言 7 天', hours: 168 },
  { k: 'mute0', label: '永久禁言', hours: -1 },
  { k: 'ban', label: '封禁账号' },
  { k: 'resetAvatar', label: '重置头像为默认' },
  { k: 'ignore', label: '忽略（不违规）' },
];

export interface Tool {
  readonly id: string;
  readonly name: string;
  readonly url: string;
  readonly desc: string;
  readonly thumb: string;
  readonly tag: string;
}

/** Sites of the community's members that the tools page leads to. */
export const TOOLS: readonly Tool[] = [
  {
    id: 'live',
    name: '檀芷歌演唱会工具',
    url: TOOL_LIVE,
    desc: '线上场馆、座席与演出信息，由同好维护的演唱会辅助站点。',
    thumb: 'tool-live.png',
    tag: '演唱会',
  },
  {
    id: 'house',
    name: '檀芷歌小屋',
    url: TOOL_HOUSE,
    desc: '一封来自芷歌的信，点开就能听见她把心里的话慢慢读给你听。',
    thumb: 'tool-house.png',
    tag: '同人企划',
  },
];
