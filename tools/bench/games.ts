/** Her thinking without its screens, for the bench: runs in the phone, as one script. */
import { choose } from '../../src/games/chess/engine/choose';
import type { Stone } from '../../src/games/gomoku/engine/board';
import { chooseMove } from '../../src/games/gomoku/engine/choose';
import { LEVELS } from '../../src/games/gomoku/levels';
import { setupBoard } from '../../src/games/jungle/board';
import { INF, negamax } from '../../src/games/jungle/search';
import { initOneMap, newField, reveal } from '../../src/games/mine/field';
import { aiPick } from '../../src/games/mine/solver';

const MIDDLE_GAME =
  '.rb.kabr.....aR.....n......p.p.p...p......pn...P......Pc..P.c.PC.N.C.N.B..........RBAKA...';

/** The columns and rows of a game of gomoku in which she has to look far, stone by stone. */
const STONES =
  '78 77 67 56 66 68 86 57 58 76 79 87 65 64 69 59 4a 47 6a 5b 7a 5a 5c 7b 8b 9c 89 6b 4b 9a 99 a9 98 a7 97 96 a6 88 74 49 38 7c 8d 8c ac a8 aa 6d b8 55 54 46 37';

function gomokuStones(): Stone[] {
  return STONES.split(' ').map((cell, i) => {
    const [x = 0, y = 0] = [...cell].map((sign) => Number.parseInt(sign, 16));
    return { x, y, v: i % 2 ? 2 : 1 };
  });
}

export const lookAtChess = (nodes: number) =>
  choose({ board: MIDDLE_GAME, level: 3, ms: 0, nodes });

export const answerGomoku = () =>
  chooseMove({
    moves: gomokuStones(),
    strength: LEVELS.hard.strength(),
    avoidPoint: null,
    learnCtx: null,
  });

export function lookAheadInJungle(plies: number) {
  const search = {
    now: () => performance.now(),
    searchDeadline: Number.POSITIVE_INFINITY,
    nodes: 0,
    stopped: false,
    habits: {},
  };
  return negamax(search, setupBoard(), 'b', plies, -INF, INF, 0);
}

export function pickCells(times: number) {
  const field = halfOpenField();
  for (let i = 0; i < times; i++) aiPick(field, true, 0, () => 0.5);
}

/** Every third safe cell is open: more numbers to compare than in any real game. */
function halfOpenField() {
  const field = newField(16, 45);
  let last = 5;
  initOneMap(field, 100, () => {
    last = (last * 48_271) % 2_147_483_647;
    return last / 2_147_483_647;
  });
  for (const cell of field.state.keys()) {
    if (cell % 3 === 0 && !field.mineMap[cell]) reveal(field, cell, 0);
  }
  return field;
}
