import { number, text, texts } from '../src/core/base/read';
import { type App, DONE, input, signedIn } from './http';
import type { GameRecord } from './records';
import type { World } from './world';
import { blackMove } from './xiangqi';

/** The games whose first winners are remembered for ever, and how many of them. */
const RANKED: Readonly<Record<string, number>> = { 'chess nightmare': 5, 'mine hard': 3 };

export function gameRoutes(app: App, world: World): void {
  app.post('/api/chess/ai', async (c) => {
    signedIn(c);
    const { moves, level } = await input(c);
    return c.json({ move: blackMove(texts(moves), level === 'nightmare') });
  });

  app.post('/api/chess/trace', (c) => {
    signedIn(c);
    return c.json(DONE);
  });

  app.post('/api/game/record', async (c) => {
    const me = signedIn(c);
    const given = await input(c);
    const played: GameRecord = {
      game: text(given.game),
      difficulty: text(given.difficulty),
      result: text(given.result),
      durationSec: number(given.durationSec),
      ts: world.now(),
    };
    const limit = RANKED[`${played.game} ${played.difficulty}`];
    const won = ({ game, difficulty, result }: GameRecord) =>
      game === played.game && difficulty === played.difficulty && result === 'win';
    const before = me.games.some(won);
    me.games.push(played);
    if (played.result !== 'win' || before || !limit) return c.json({ recorded: false });
    const ordinal = [...world.members.values()].filter((one) => one.games.some(won)).length;
    return c.json({ recorded: true, ordinal, limit });
  });
}
