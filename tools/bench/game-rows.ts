import { bundle } from '../bundle.js';
import type { Desk } from './desk';
import type { Inside, Job } from './phone';
import type { Row } from './rows';

type Games = typeof import('./games');
const NODES = 200_000;
const CELLS = 50;

/** Her thinking is timed in the phone and as it is built: the tools run each module by itself, far slower. */
export function gameRows({ bare }: Desk): Row[] {
  let ready: Promise<unknown> | undefined;
  const load = async () => {
    const expression = await bundle('tools/bench/games.ts', 'games');
    await bare.devtools.send('Runtime.evaluate', { expression });
  };
  const cost = async <Input>(job: Job<Input>, input?: Input) => {
    ready ??= load();
    await ready;
    return bare.cost(job, input);
  };
  return [
    {
      job: `look at ${NODES} positions of a game of Chinese chess`,
      unit: 'ms',
      most: 400,
      measure: () => cost((page, nodes) => (page as Arcade).games.lookAtChess(nodes), NODES),
    },
    {
      job: 'find a hard move of gomoku among 53 stones',
      unit: 'ms',
      most: 160,
      measure: () => cost((page) => (page as Arcade).games.answerGomoku()),
    },
    {
      job: 'look 5 plies ahead at the beginning of jungle chess',
      unit: 'ms',
      most: 400,
      measure: () => cost((page) => (page as Arcade).games.lookAheadInJungle(5)),
    },
    {
      job: `find her next cell in a hard minefield, ${CELLS} times`,
      unit: 'ms',
      most: 60,
      measure: () => cost((page, times) => (page as Arcade).games.pickCells(times), CELLS),
    },
  ];
}

type Arcade = Inside & { readonly games: Games };
