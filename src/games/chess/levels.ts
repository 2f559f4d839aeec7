import type { Level } from './engine/levels';

export const DIFFICULTIES = ['easy', 'medium', 'hard', 'nightmare', 'random'] as const;
export type Difficulty = (typeof DIFFICULTIES)[number];
/** The levels that the community server's engine plays. */
export type ServerLevel = 'hard' | 'nightmare';

interface LevelText {
  label: string;
  text: string;
}
export const LEVEL_TEXTS: Readonly<Record<Difficulty, LevelText>> = {
  easy: { label: '简单', text: '适合新手小白，会走子、会应将，偶尔会放过一些机会' },
  medium: { label: '普通', text: '适合平常对局，认真走子，不会明显放水' },
  hard: { label: '困难', text: '大师级强度，走子更稳、收网更狠，漏杀明显减少' },
  nightmare: {
    label: '噩梦',
    text: '专业棋手级强度；平时限时落子，关键手会自己多想一想，会主动设套',
  },
  random: { label: '随机', text: '听天由命，每局强度随机，最低不弱于普通，最高可抽到噩梦' },
};

/** Two in five games at random are hard, two a nightmare, one is ordinary. */
const RANDOM_TIERS: readonly Level[] = [1, 2, 2, 3, 3];

/** What the player chose; it stays until the next choice, through restarts too. */
export const chosen = { difficulty: 'medium' as Difficulty, randomTier: 2 as Level };

export function choose(difficulty: Difficulty): void {
  chosen.difficulty = difficulty;
  if (difficulty !== 'random') return;
  chosen.randomTier = RANDOM_TIERS[Math.floor(Math.random() * RANDOM_TIERS.length)] ?? 2;
}

export const isDifficulty = (name: unknown): name is Difficulty =>
  DIFFICULTIES.includes(name as Difficulty);

/** What was drawn at random stays her secret. */
export const diffLabel = (): string => LEVEL_TEXTS[chosen.difficulty].label;

const FIXED: Readonly<Partial<Record<Difficulty, Level>>> = {
  easy: 0,
  medium: 1,
  hard: 2,
  nightmare: 3,
};
export const aiLevel = (): Level => FIXED[chosen.difficulty] ?? chosen.randomTier;

/** The level at which the server's engine is asked first; none for the gentle ones. */
export function serverLevel(): ServerLevel | '' {
  const level = aiLevel();
  if (level === 3) return 'nightmare';
  return level === 2 ? 'hard' : '';
}
