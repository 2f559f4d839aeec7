import { G } from '../../../core/base/app';
import { recordChess } from './chess-habits';
import { recordGomoku } from './gomoku-habits';
import { type Counted, type Counts, type LearningGame, loadProfile } from './profile';

/** Each habit beside the most frequent one, from 0 to 1. */
export type Snapshot = { games: number } & Record<(typeof READ_BY_ENGINES)[number], Counts>;

const READ_BY_ENGINES = [
  'targets',
  'pieces',
  'captures',
  'motifs',
  'dirs',
  'winTargets',
  'winPieces',
  'winMotifs',
] as const satisfies readonly Counted[];

const weightIn =
  (counted: Counted) =>
  (game: LearningGame, key: string): number =>
    weight(loadProfile(game)[counted], key);
const weightOfCell =
  (counted: Counted) =>
  (game: LearningGame, x: number, y: number): number =>
    weight(loadProfile(game)[counted], `${x},${y}`);

/**
 * What the device has learned of the member's habits. Every question reads the storage: an engine
 * takes one snapshot a game.
 */
export const GameLearn = {
  recordChess,
  recordGomoku,

  summary(game: LearningGame) {
    const { games, wins, losses, draws } = loadProfile(game);
    return { games, wins, losses, draws };
  },

  /** Her first line of the next game; empty while she hardly knows the member. */
  hint(game: LearningGame): string {
    const { games } = loadProfile(game);
    if (games < 2) return '';
    return games < 5
      ? '这局我会留意你之前常用的走法。'
      : '你的老套路我记着呢，这局不会再按上次那样应你了。';
  },

  snapshot(game: LearningGame): Snapshot {
    const profile = loadProfile(game);
    const maps = READ_BY_ENGINES.map((name) => [name, weights(profile[name])]);
    return { games: profile.games, ...Object.fromEntries(maps) };
  },

  targetWeight: weightOfCell('targets'),
  winTargetWeight: weightOfCell('winTargets'),
  pieceWeight: weightIn('pieces'),
  captureWeight: weightIn('captures'),
  motifWeight: weightIn('motifs'),
  directionWeight: weightIn('dirs'),

  /** The member's mean result with this move and her reply, from −1 to 1. */
  openingScore: (game: LearningGame, move: string, reply: string): number =>
    GameLearn.pairScore(game, `${move}|${reply}`),

  pairScore(game: LearningGame, pair: string): number {
    const { n, s } = loadProfile(game).pair[pair] ?? { n: 0, s: 0 };
    return n ? Math.min(1, Math.max(-1, s / n)) : 0;
  },
};

function weights(counts: Counts): Counts {
  const most = Math.max(1, ...Object.values(counts));
  return Object.fromEntries(Object.entries(counts).map(([key, n]) => [key, n / most]));
}

function weight(counts: Counts, key: string): number {
  return weights(counts)[key] ?? 0;
}

declare module '../../../core/base/app' {
  interface App {
    GameLearn?: typeof GameLearn;
  }
}
G.GameLearn = GameLearn;
