import { G } from '../base/app';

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
