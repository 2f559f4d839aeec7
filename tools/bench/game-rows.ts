import { choose } from '../../src/games/chess/engine/choose';
import type { Row } from './rows';

const NODES = 200_000;
const MIDDLE_GAME =
  '.rb.kabr.....aR.....n......p.p.p...p......pn...P......Pc..P.c.PC.N.C.N.B..........RBAKA...';

export function gameRows(): Row[] {
  return [
    {
      job: `look at ${NODES} positions of a game of Chinese chess`,
      unit: 'ms',
      most: 400,
      async measure() {
        const start = performance.now();
        const { nodes } = choose({
          board: MIDDLE_GAME,
          level: 3,
          ms: 0,
          nodes: NODES,
        });
        return ((performance.now() - start) * NODES) / nodes;
      },
    },
  ];
}
