/*
 * Adds one finished gomoku game to the stored gomoku profile: cells, lines between the member's
 * own stones, her replies and, after a win, how it began and ended. Nothing is stored before the
 * last line.
 */
import { DIRECTIONS } from './directions';
import { briefOf, bump, countGame, countPairs, loadProfile, saveProfile } from './profile';

/** `v` 1 is the member's. */
export interface Stone {
  x: number;
  y: number;
  v: 1 | 2;
}

export interface GomokuHistory {
  r: string;
  t: number;
  n: number;
  mv?: readonly Stone[];
}

const cell = ({ x, y }: { x: number; y: number }): string => `${x},${y}`;
/**
 * Coordinates run from 0 to 14, which makes 7,7 the centre.
 */
const atEdge = ({ x, y }: Stone): boolean => [x, y].some((n) => n === 0 || n === 14);

export function recordGomoku(game: GomokuHistory): void {
  const all = game.mv ?? [];
  if (!all.length) return;
  const profile = loadProfile('gomoku');
  countGame(profile, game.r);

  const mine = all.filter((stone) => stone.v === 1);
  const taken = new Set(mine.map(cell));
  if (mine[0]) bump(profile.first, cell(mine[0]));
  for (const stone of mine) {
    bump(profile.targets, cell(stone));
    if (stone.x === 7 && stone.y === 7) bump(profile.motifs, 'center');
    if (atEdge(stone)) bump(profile.motifs, 'edge');
    for (const [name, [dx, dy]] of Object.entries(DIRECTIONS)) {
      // Looks two cells both ways among the member's stones of the whole game, whenever they were
      // placed and whatever lies between. Two neighbours count from both ends: 7,7 and 8,7 add 2
      // to h.
      const near = [-2, -1, 1, 2].filter((k) =>
        taken.has(cell({ x: stone.x + k * dx, y: stone.y + k * dy })),
      );
      if (near.length) bump(profile.dirs, name, near.length);
    }
  }
  const pairs = all.flatMap((stone, i) => {
    const asked = all[i - 1];
    return asked?.v === 1 && stone.v === 2 ? [`${cell(asked)}|${cell(stone)}`] : [];
  });
  countPairs(profile, pairs, game.r);

  if (game.r === 'win') {
    for (const stone of mine.slice(-5)) bump(profile.winTargets, cell(stone));
    for (const stone of mine.slice(0, 3)) bump(profile.winMotifs, cell(stone));
  }
  profile.lines.push(briefOf(game, mine.map(cell)));
  saveProfile('gomoku', profile);
}
