import type { Reach } from './search';

/** How well she plays: 0 is easy, 3 a nightmare. */
export type Level = 0 | 1 | 2 | 3;

interface Strength {
  depth: number;
  ms: number;
  nodes: number;
  reach: Reach;
  /** By how much a move that suits this player may fall short of the best one. */
  margin: number | null;
  /** From this depth on a choice that no longer changes is played. */
  settled: number;
}

export const LEVELS: Readonly<Record<Level, Strength>> = {
  0: {
    depth: 3,
    ms: 900,
    nodes: 120_000,
    reach: { captures: 3, lastCapture: 24, lastCheck: 20 },
    margin: null,
    settled: 6,
  },
  1: {
    depth: 6,
    ms: 3_000,
    nodes: 800_000,
    reach: { captures: 3, lastCapture: 24, lastCheck: 20 },
    margin: 12,
    settled: 6,
  },
  2: {
    depth: 18,
    ms: 8_000,
    nodes: 9_000_000,
    reach: { captures: 5, lastCapture: 28, lastCheck: 20 },
    margin: 30,
    settled: 8,
  },
  3: {
    depth: 32,
    ms: 15_000,
    nodes: 80_000_000,
    reach: { captures: 9, lastCapture: 42, lastCheck: 30, swing: 150 },
    margin: null,
    settled: 12,
  },
};
