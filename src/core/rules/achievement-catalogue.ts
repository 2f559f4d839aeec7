/*
 * Holds the fixed achievements that `achOf` turns into a member's records, one record per entry
 * and in the order written here. The entries are written without names, which are joined on by key
 * once, when the module loads. For each entry `kind` picks the count that is measured against
 * `target`. A `limited` entry skips that measurement and stays at 0 until the server's own record
 * for the key is merged in.
 */
import { ACHIEVEMENT_NAMES } from './achievement-names';

export type Quality = 'rare' | 'legend' | 'myth';

/**
 * Typed over the whole of `Quality`, so a new quality does not compile until it has a label here.
 */
export const QUALITY_LABEL: Readonly<Record<Quality, string>> = {
  rare: '稀有',
  legend: '传说',
  myth: '神话',
};

/** Where the progress of an achievement comes from. */
type Progress =
  | 'always'
  | 'limited'
  | 'friends'
  | 'posts'
  | 'likes'
  | 'streak'
  | 'comments'
  | 'night'
  | 'invites'
  | 'gameTop'
  | 'level'
  | 'flowers'
  | 'letters'
  | 'mineHard';

export interface CatalogueEntry {
  /**
   * Must be a key of the name table, so an entry without a name does not compile. It has to be
   * unique too: server records are matched to the first entry with the same key, and a duplicate
   * would never receive them.
   */
  readonly key: keyof typeof ACHIEVEMENT_NAMES;
  readonly name: string;
  /** The one character on the badge. */
  readonly mark: string;
  /**
   * Repeats the number in `target` in words, so the two have to change together. A non-empty text
   * from the server replaces it.
   */
  readonly desc: string;
  /**
   * Reached when progress is equal or higher, and the shown progress is cut off here: a streak of
   * 9 against a target of 3 gives 3 and counts as got.
   */
  readonly target: number;
  /**
   * A kind without a case of its own in `progressOf` is read as the field of the same name in
   * `Counters`, so a new one needs either that field or a case.
   */
  readonly kind: Progress;
  /**
   * The merge does not take over a quality sent by the server, so this value decides the label.
   */
  readonly quality: Quality;
  /** Kept secret until it is got. */
  readonly hidden?: boolean;
  /** How many members can ever hold it. */
  readonly limited?: number;
  readonly color: string;
}

/**
 * Several entries may share one count. A streak of 7 fulfils both `achStay` and `achStreak`, while
 * `achSevenLimit` stays at 0 because it is limited.
 */
const ENTRIES: readonly Omit<CatalogueEntry, 'name'>[] = [
  {
    key: 'achFirst',
    mark: '初',
    desc: '完成注册，成为岚汐的一员',
    target: 1,
    kind: 'always',
    quality: 'rare',
    color: '#2F6BFF',
  },
  {
    key: 'achSocial',
    mark: '友',
    desc: '互关好友达到 20 人',
    target: 20,
    kind: 'friends',
    quality: 'rare',
    color: '#1F8A70',
  },
  {
    key: 'achCreator',
    mark: '创',
    desc: '累计发布 10 篇二创帖子',
    target: 10,
    kind: 'posts',
    quality: 'rare',
    color: '#7C5CE5',
  },
  {
    key: 'achFame',
    mark: '名',
    desc: '帖子累计获得 50 个赞',
    target: 50,
    kind: 'likes',
    quality: 'rare',
    color: '#2F7FA8',
  },
  {
    key: 'achStay',
    mark: '驻',
    desc: '连续签到 3 天',
    target: 3,
    kind: 'streak',
    quality: 'rare',
    color: '#1F8A70',
  },
  {
    key: 'achComment',
    mark: '评',
    desc: '累计留下 20 条评论',
    target: 20,
    kind: 'comments',
    quality: 'rare',
    color: '#7C5CE5',
  },
  {
    key: 'achStar',
    mark: '星',
    desc: '帖子累计获得 200 个赞',
    target: 200,
    kind: 'likes',
    quality: 'myth',
    hidden: true,
    color: '#C47A12',
  },
  {
    key: 'achStreak',
    mark: '勤',
    desc: '连续签到 7 天',
    target: 7,
    kind: 'streak',
    quality: 'legend',
    hidden: true,
    color: '#D62A55',
  },
  {
    key: 'achVeteran',
    mark: '佬',
    desc: '等级达到 LV6',
    target: 6,
    kind: 'level',
    quality: 'legend',
    hidden: true,
    color: '#E0476E',
  },
  {
    key: 'achNight',
    mark: '夜',
    desc: '在 0 点到 5 点之间发布一篇帖子',
    target: 1,
    kind: 'night',
    quality: 'legend',
    hidden: true,
    color: '#46506B',
  },
  {
    key: 'achFounder',
    mark: '坛',
    desc: '第一个在岚汐发布帖子的用户',
    target: 1,
    kind: 'limited',
    quality: 'myth',
    limited: 1,
    color: '#B8860B',
  },
  {
    key: 'achSevenLimit',
    mark: '恒',
    desc: '连续签到 7 天，全平台前 5 名',
    target: 7,
    kind: 'streak',
    quality: 'myth',
    limited: 5,
    color: '#B8860B',
  },
  {
    key: 'achPioneer',
    mark: '迎',
    desc: '邀请 3 位好友且审核通过，全服前 5 名',
    target: 3,
    kind: 'invites',
    quality: 'legend',
    limited: 5,
    color: '#B8860B',
  },
  {
    key: 'achZero',
    mark: '零',
    desc: '岚汐前 5 位注册用户',
    target: 1,
    kind: 'limited',
    quality: 'legend',
    limited: 5,
    color: '#B8860B',
  },
  {
    key: 'achWords',
    mark: '笔',
    desc: '累计发布 30 篇帖子',
    target: 30,
    kind: 'posts',
    quality: 'rare',
    color: '#7C5CE5',
  },
  {
    key: 'achFlower',
    mark: '花',
    desc: '累计送出 10 朵小花',
    target: 10,
    kind: 'flowers',
    quality: 'rare',
    color: '#D96B93',
  },
  {
    key: 'achLetterHeart',
    mark: '心',
    desc: '通过一起写信寄出 3 封信，并回复 3 封收到的信',
    target: 3,
    kind: 'letters',
    quality: 'legend',
    hidden: true,
    color: '#46506B',
  },
  {
    key: 'achMineHard',
    mark: '雷',
    desc: '首次通关扫雷困难难度',
    target: 1,
    kind: 'mineHard',
    quality: 'legend',
    hidden: true,
    color: '#D62A55',
  },
  {
    key: 'achChessNightTop5',
    mark: '棋',
    desc: '中国象棋噩梦难度全服前 5 名通关',
    target: 1,
    kind: 'gameTop',
    quality: 'legend',
    limited: 5,
    color: '#B8860B',
  },
  {
    key: 'achMineHardTop3',
    mark: '行',
    desc: '扫雷困难难度全服前 3 名通关',
    target: 1,
    kind: 'gameTop',
    quality: 'myth',
    limited: 3,
    color: '#B8860B',
  },
];

export const ACHIEVEMENTS: readonly CatalogueEntry[] = ENTRIES.map((entry) => ({
  ...entry,
  name: ACHIEVEMENT_NAMES[entry.key],
}));
/** The official team always shows these, outside the count of holders. */
export const OFFICIAL_MYTH: readonly string[] = ['achFounder', 'achSevenLimit', 'achZero'];
