export interface Level {
  name: string;
  /** How many plies she looks ahead at most, and for how many ms. */
  depth: number;
  time: number;
  /** ms between her turn and the beginning of her search. */
  delay: number;
  /** Moves that score at most this much less than the best may be played instead, … */
  variety: number;
  /** … with this chance. */
  pick: number;
  /** In the first moves of a game so many of the best compete, when they are at most `margin` worse, … */
  open: number;
  margin: number;
  /** … with this chance. */
  openPick: number;
}

export const DIFFS = {
  easy: {
    name: '简单',
    depth: 2,
    time: 180,
    delay: 680,
    variety: 100,
    pick: 0.24,
    open: 4,
    margin: 180,
    openPick: 0.55,
  },
  normal: {
    name: '普通',
    depth: 3,
    time: 480,
    delay: 460,
    variety: 34,
    pick: 0.16,
    open: 3,
    margin: 90,
    openPick: 0.5,
  },
  hard: {
    name: '困难',
    depth: 9,
    time: 3200,
    delay: 320,
    variety: 4,
    pick: 0.04,
    open: 2,
    margin: 45,
    openPick: 0.24,
  },
  nightmare: {
    name: '噩梦',
    depth: 18,
    time: 6000,
    delay: 160,
    variety: 0,
    pick: 0,
    open: 1,
    margin: 45,
    openPick: 0.05,
  },
} as const satisfies Record<string, Level>;

export type LevelKey = keyof typeof DIFFS;

export const diffName = (key: LevelKey): string => DIFFS[key].name;
