import type { Level } from '../shared/parts';

export type LevelKey = 'easy' | 'normal' | 'hard' | 'random';

interface Manners extends Level {
  /** How well she plays (see `chooseMove`). */
  strength(): number;
  /** How likely she lets the member take a move back, asks for one herself, and accepts a draw. */
  grantsUndo: number;
  asksUndo(strength: number): number;
  acceptsDraw: number;
}

/** In the order in which the member chooses. */
export const LEVELS: Readonly<Record<LevelKey, Manners>> = {
  easy: {
    key: 'easy',
    label: '简单',
    text: '练习局：会挡直接连五，但不主动做双威胁，偶尔会漏活三',
    strength: () => 0.26,
    grantsUndo: 0.42,
    asksUndo: () => 0.2,
    acceptsDraw: 0.62,
  },
  normal: {
    key: 'normal',
    label: '普通',
    text: '平常对局：会看双威胁和活三，不故意放水，也不无脑猛攻',
    strength: () => 0.76,
    grantsUndo: 0.46,
    asksUndo: () => 0.3,
    acceptsDraw: 0.5,
  },
  hard: {
    key: 'hard',
    label: '困难',
    text: '会用八卦位织网、提前拆双威胁和长连冲四，复盘你的常用落点后越下越难缠',
    strength: () => 1.28,
    grantsUndo: 0.56,
    asksUndo: () => 0.55,
    acceptsDraw: 0.38,
  },
  random: {
    key: 'random',
    label: '随机',
    text: '每局在普通与困难之间随机，最低不会掉到普通以下',
    strength: () => 0.7 + 0.3 * Math.random(),
    grantsUndo: 0.5,
    asksUndo: (strength) => (strength >= 0.9 ? 0.5 : 0.36),
    acceptsDraw: 0.5,
  },
};

export function isLevel(key: string | undefined): key is LevelKey {
  return key !== undefined && Object.hasOwn(LEVELS, key);
}
