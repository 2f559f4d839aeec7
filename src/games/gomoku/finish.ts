/*
 * Ends a game in the shared state: the record is built, kept and counted for the day's coins, then
 * the result card opens. `by` is empty when the board itself decided, by a five or by being full.
 */
import { attempt } from '../../core/base/attempt';
import { openCard } from '../hub/layer';
import type { Result } from '../shared/daily-coins';
import { GameLearn } from '../shared/learn/game-learn';
import { findWinLine } from './engine/board';
import { type GomokuRecord, keepGame } from './history';
import { LEVELS } from './levels';
import { resultHTML } from './result';
import { gomokuCoins } from './reward';
import { sfxWin } from './sounds';
import { gomokuState as game, liveBoard } from './state';

type By = GomokuRecord['by'];

const REASONS: Readonly<Record<By, string>> = {
  resign: '你主动认输，这局按负局记录。',
  draw: '你申请平局，芷歌同意了，这局按和棋记录。',
  '': '',
};
const LAST_WORDS: Readonly<Record<Result | Exclude<By, ''>, string>> = {
  resign: '你认输了？那这局我收下。棋还在，下次可以再多撑几手。',
  draw: '棋盘满了，这局算和棋。',
  win: '好厉害，这局你赢啦。我把这盘记下来了。',
  lose: '这局我先连成五颗，差一点就被你追上了。再来一局？',
};
const AGREED = '好，那这局就和棋。我们各退一步，棋谱我也会记下来。';

/** Writes the game down, counts it for the day, and shows how it went. */
export function finish(r: Result, by: By = ''): void {
  const { moves } = game;
  const last = moves.at(-1);
  // The moves are copied, so that later changes to the game's list leave the record alone. A line
  // is looked for only through the last stone, and not after a resignation or an agreed draw.
  const record: GomokuRecord = {
    r,
    t: Date.now(),
    n: moves.length,
    d: LEVELS[game.difficulty].label,
    by,
    reason: REASONS[by],
    mv: [...moves],
    line: last && !by ? findWinLine(liveBoard(), last.x, last.y, last.v) : [],
  };
  game.over = true;
  game.record = record;
  keepGame(record);
  attempt(() => GameLearn.recordGomoku(record));
  // Asked before `count`, while this game is not yet among the day's.
  game.pays = gomokuCoins.nextPays();
  gomokuCoins.count(r);

  // How it ended goes before the result: a resigned game gets the words for resigning, not those
  // for losing.
  game.bubble = by === 'draw' ? AGREED : LAST_WORDS[by || r];
  sfxWin(r);
  openCard({ draw: () => resultHTML(record) });
}
