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

interface Manners {
  /** She asks for a move back when a capture cost her so much more than it cost the member, … */
  regret: number;
  /** … with this chance. */
  asks: number;
  /** How often she refuses the member the same. */
  refuses: number;
}

export const MANNERS: Readonly<Record<LevelKey, Manners>> = {
  easy: { regret: 52, asks: 0.2, refuses: 0.14 },
  normal: { regret: 42, asks: 0.36, refuses: 0.24 },
  hard: { regret: 32, asks: 0.48, refuses: 0.34 },
  nightmare: { regret: 24, asks: 0.62, refuses: 0.46 },
};

/** How the levels introduce themselves. */
export const LEVEL_TEXTS: Readonly<Record<LevelKey, readonly [tag: string, text: string]>> = {
  easy: ['练习', '会看错一步，但不会把子白送给你'],
  normal: ['推荐', '会看吃子与护穴，适合常规对局'],
  hard: ['认真', '会提前堵路、设陷阱，盯着你的兽穴'],
  nightmare: ['挑战', '会往后算很多步，尽量别送子'],
};

export const diffName = (key: LevelKey): string => DIFFS[key].name;
