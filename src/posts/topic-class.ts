export type TopicClass =
  't-blue' | 't-violet' | 't-pink' | 't-amber' | 't-green' | 't-slate' | 't-cyan' | 't-rose';

const COLOURS = new Map<string, TopicClass>([
  ['二创', 't-blue'],
  ['翻唱', 't-violet'],
  ['绘画', 't-pink'],
  ['手工', 't-amber'],
  ['迎新季', 't-green'],
  ['澄音季', 't-green'],
  ['公告', 't-slate'],
  ['音乐', 't-cyan'],
  ['视频', 't-rose'],
]);

/** The colours that topics without one of their own share. */
const SHARED = ['t-blue', 't-violet', 't-pink', 't-amber', 't-green', 't-cyan'] as const;

export function topicClass(topic: string): TopicClass {
  const own = COLOURS.get(topic);
  if (own) return own;
  let sum = 0;
  for (let i = 0; i < topic.length; i++) sum += topic.charCodeAt(i);
  return SHARED[sum % SHARED.length] ?? SHARED[0];
}

/** A tag as members read it: the season goes by another name than when its first posts were written. */
export function tagName(tag: string): string {
  return tag === '迎新季' ? '澄音季' : tag;
}
