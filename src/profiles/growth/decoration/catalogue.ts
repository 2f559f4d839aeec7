import { idMap } from '../../../core/base/id-map';

/** What can be worn: a ring around the face, or a word behind the name. */
export type Kind = 'frame' | 'title';

export interface Item {
  id: string;
  name: string;
  group: string;
  /** What it takes to get it. */
  condition: string;
  /** The look of a ring. Titles need none. */
  style: string;
}

const item = (id: string, name: string, group: string, condition: string): Item => ({
  id,
  name,
  group,
  condition,
  style: id,
});

/** Shown when the server names none; the server's own entries may leave out what stands here. */
export const FALLBACK_CATALOG: readonly Item[] = [
  item('default', '初始细环', 'default', '注册即自带'),
  item('lv2', '静态细环', 'level', '等级达到 LV2'),
  item('lv4', '流光头像框', 'level', '等级达到 LV4'),
  item('official-gold', '官方金环', 'official', '官方活动发放'),
  item('official-ink', '官方墨环', 'official', '官方活动发放'),
  item('season-winter', '冬日限定环', 'season', '澄音季 · 冬日活动限定'),
];

export const FALLBACK_TITLES: readonly Item[] = [
  item('achFirst', '初见檀园', 'default', '注册即自带'),
  item('achSocial', '社交达人', 'friend', '互关好友达到 20 人'),
  item('achCreator', '创作新星', 'post', '累计发布 10 篇二创帖'),
  item('achFame', '小有名气', 'post', '帖子累计获得 50 个赞'),
  item('achStay', '常驻檀园', 'sign', '连续签到 3 天'),
  item('achFounder', '开坛元老', 'official', '官方限量授予'),
  item('achZero', '零号用户', 'official', '官方限量授予'),
];

export const GROUP_LABEL: Readonly<Record<string, string>> = idMap({
  default: '初始装备',
  level: '等级框',
  official: '官方限定',
  season: '赛季限定',
  friend: '好友称号',
  post: '创作称号',
  sign: '签到称号',
});

/** Where the two differ: their names on the server, and what members call them. */
export const KINDS = {
  frame: {
    path: '/api/frames',
    word: '头像框',
    fallback: FALLBACK_CATALOG,
    list: ['catalog', 'frames', 'list', 'items'],
    owned: ['owned', 'ownedFrames', 'unlocked', 'ownedIds'],
    id: ['id', 'key', 'code', 'frameId'],
    request: (id: string) => ({ id, frameId: id, frame: id, equipped: id }),
  },
  title: {
    path: '/api/titles',
    word: '称号',
    fallback: FALLBACK_TITLES,
    list: ['catalog', 'titles', 'list', 'items'],
    owned: ['owned', 'ownedTitles', 'unlocked', 'ownedIds'],
    id: ['key', 'id', 'code'],
    request: (id: string) => ({ key: id, id, title: id }),
  },
} as const;
