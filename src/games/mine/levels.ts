export interface Level {
  label: string;
  /** Cells a side: all boards are square. */
  w: number;
  /** Mines on each board. */
  m: number;
  /** How often, in a move, she misses what her board tells her. */
  err: number;
  /** Seconds that she takes for a whole game. */
  target: number;
  /** Whether both know how many mines there are. */
  showMineCount: boolean;
}

const RANDOM = { label: '随机', err: 0.022, target: 98, showMineCount: false };

export const DIFFS = {
  easy: { label: '简单', w: 9, m: 10, err: 0.06, target: 96, showMineCount: true },
  normal: { label: '中等', w: 16, m: 30, err: 0.03, target: 102, showMineCount: true },
  hard: { label: '困难', w: 16, m: 45, err: 0.02, target: 600, showMineCount: false },
  random: RANDOM,
};

export type LevelKey = keyof typeof DIFFS;

/** The level of one game: the random one draws its board anew each time. */
export function levelFor(key: LevelKey, random: () => number): Level {
  if (key !== 'random') return DIFFS[key];
  const w = 12 + Math.floor(3 * random());
  const m = Math.round(w * w * (0.122 + 0.016 * random()));
  return { ...RANDOM, w, m };
}
