import {
  count,
  type Field,
  FLAG,
  flag,
  HIDDEN,
  initOneMap,
  OPEN,
  progress,
  reveal,
  safeTotal,
} from './field';
import { elapsedMs, type Race } from './race';
import { aiPick } from './solver';

/** What others notice of a move of hers. */
export interface Step {
  says?: string;
  flag?: 'on' | 'off';
}

/** So many moves without progress, and she looks at her board with other eyes. */
const PATIENCE = 4;

/** One move: one cell of her board opened or flagged. */
export function aiStep(race: Race, now: number, random: () => number): Step {
  const { a: field, singer, diff, level } = race;
  singer.steps++;
  if (singer.steps === 1) {
    const start = anySafeCell(field, random);
    initOneMap(field, start, random);
    reveal(field, start, now);
    return { says: '我这边也开了第一格，先跟你同步进度。' };
  }
  const move = singer.stuck < PATIENCE && aiPick(field, diff !== 'easy', level.err, random);
  if (!move) {
    singer.stuck = 0;
    return aiRecoverStep(field, now);
  }
  if (move.flag) {
    singer.stuck = 0;
    flag(field, move.cell);
    return { flag: 'on', says: '这一格我能确定是雷，先插旗记下。' };
  }
  const before = count(field, OPEN);
  const found = reveal(field, move.cell, now);
  singer.stuck = found === 'open' ? 0 : singer.stuck + 1;
  return sayAfter(field, count(field, OPEN) - before, found === 'boom');
}

function sayAfter(field: Field, opened: number, isBoom: boolean): Step {
  const percent = Math.round(100 * progress(field));
  if (opened >= 5) return { says: '我这边开出一片空地，进度追上来了。' };
  if (percent >= 80 && percent < 90) {
    return { says: `我已经翻到 ${percent}% 了，你那边要快一点。` };
  }
  return isBoom ? { says: '芷歌踩到雷了，正在整理思路。' } : {};
}

function anySafeCell({ mineMap }: Field, random: () => number): number {
  const safe = [...mineMap.keys()].filter((cell) => !mineMap[cell]);
  return safe[Math.floor(random() * safe.length)] ?? 0;
}

/**
 * Gets her out of a corner, one cell at a time: a wrong flag goes, else a safe cell opens, else a mine
 * is flagged. Only here does she know where her mines lie.
 */
export function aiRecoverStep(field: Field, now: number): Step {
  const { state, mineMap } = field;
  const first = (shown: number, mine: number) =>
    state.findIndex((one, cell) => one === shown && mineMap[cell] === mine);
  const wrong = first(FLAG, 0);
  if (wrong >= 0) return { flag: flag(field, wrong) ?? 'off' };
  const safe = first(HIDDEN, 0);
  if (safe >= 0) {
    reveal(field, safe, now);
    return {};
  }
  const mine = first(HIDDEN, 1);
  return mine < 0 ? {} : { flag: flag(field, mine) ?? 'on' };
}

/**
 * ms until her next move, so that her whole game takes about as long as the level says: she slows down
 * when she is ahead of that pace, and hurries a little when she is behind.
 */
export function aiDelay(race: Race, now: number): number {
  const { a: field, level, singer } = race;
  const target = 1000 * level.target;
  const elapsed = elapsedMs(race, now);
  const open = count(field, OPEN);
  const cellsPerMove = Math.max(1, open / Math.max(1, singer.steps));
  const movesLeft = Math.max(1, (safeTotal(field) - open) / cellsPerMove);
  const even = Math.max(600, Math.max(0, target - elapsed) / movesLeft);
  const ahead = progress(field) - Math.min(0.98, elapsed / target);
  let delay = even;
  if (ahead > 0.03) delay *= 1 + Math.min(3, ((ahead - 0.03) / 0.03) * 0.8);
  else if (ahead < -0.03) delay *= 0.55;
  return Math.round(Math.min(9000, Math.max(600, delay)));
}
