/*
 * Ends a game and hands out its coins. An end comes at once through `finish` or after a delay
 * through `finishSoon`, which lands in `finish` as well. That writes the outcome into the shared
 * `game`, saves the record, counts the game for coins and opens the result card. `doClaim` later
 * claims what is pending and redraws, with `claimed` carrying the amount to the card.
 */
import { attempt } from '../../core/base/attempt';
import { grantCoins } from '../../hut/coins/wallet';
import { toast } from '../../shell/frame/toast';
import type { Result } from '../shared/daily-coins';
import { reportWin } from '../shared/first-wins';
import { GameLearn } from '../shared/learn/game-learn';
import { cards } from './cards';
import { startTimer, stopTimer } from './clock';
import { chessCoins, MOST_COINS } from './coins';
import { endReasonText } from './end-reason';
import { game } from './game';
import { type ChessRecord, keepGame } from './history';
import { render } from './layer';
import { chosen, diffLabel } from './levels';
import { hasBothKings } from './rules';
import { endCard } from './screens/result';
import { sfxWin } from './sounds';
import { stopThinking } from './thinking';
import { reportTrace } from './trace';

const ENDS = {
  win: {
    turn: 'r',
    line: '你赢了这一局',
    bubble: '这局你将死了我。残局收得很干净，我把棋谱记下来了。',
  },
  lose: {
    turn: 'b',
    line: '芷歌赢了这一局',
    bubble: '这局我先成了杀。你中段有几手防得不错，再来一局？',
  },
  draw: {
    turn: 'd',
    line: '这局和棋',
    bubble: '这局谁都没能在规定内成杀，和棋也算一局。',
  },
} as const;

const RESIGNED = '你认输了？那这局我收下。残局不是没得下，下次可以再多撑几手。';

/** Ends the game once the last move has been seen. Until then nothing else may move. */
export function finishSoon(result: Result, reason: string, ms: number): void {
  game.pendingFinish = true;
  stopTimer('aiTimer');
  startTimer('endTimer', ms, () => finish(result, reason));
}

export function cancelFinishSoon(): void {
  game.pendingFinish = false;
  // A timer left running would outlive `resetGame`, which sets `over` back to false, and would end
  // the next game with this result.
  stopTimer('endTimer');
}

export function finish(asked: Result, reason = '', marks: { resign?: true; noCoin?: true } = {}) {
  // The first end stands: a second one would save and count the same game again.
  if (game.over) return;
  reportTrace('finish', { res: asked, why: reason, meta: marks });
  cancelFinishSoon();
  // Nobody wins on a damaged board.
  const isDamaged = asked !== 'draw' && !hasBothKings();
  const result = isDamaged ? 'draw' : asked;
  const { turn, line, bubble } = ENDS[result];
  game.lastResultReason = isDamaged
    ? '棋盘状态异常，本局按和棋处理。'
    : reason || endReasonText(result);
  stopThinking();
  game.over = true;
  game.result = line;
  game.turn = turn;
  game.resigned = Boolean(marks.resign);
  game.bubble = game.resigned ? RESIGNED : bubble;
  // Asked before `keep` counts this game, so that the answer is about this game and not the one
  // after.
  game.resultEligible = chessCoins.nextPays();
  // Reads `lastResultReason` and `resigned` from `game`, so both must be set by now.
  keep(result);
  // Goes by `result`, not `asked`: a win that became a draw for want of a king is not reported.
  if (result === 'win' && chosen.difficulty === 'nightmare') {
    void reportWin({ game: 'chess', level: 'nightmare', name: '象棋噩梦', places: 5 });
  }
  if (result !== 'draw') sfxWin(result === 'win');
  render();
  showResult(result);
}

function keep(result: Result): void {
  const kept: ChessRecord = {
    r: result,
    t: Date.now(),
    n: game.moves.length,
    d: diffLabel(),
    reason: game.lastResultReason,
    by: game.resigned ? 'resign' : '',
    mv: game.moves.map(({ from, to, p, c }) => ({ f: from, t: to, p, c })),
  };
  keepGame(kept);
  attempt(() => GameLearn.recordChess({ ...kept, mv: kept.mv ?? [] }));
  chessCoins.count(result);
}

/** What was claimed on the card that is up. */
let claimed = 0;

function showResult(result: Result): void {
  // The card reads `claimed` whenever it is drawn, so the amount from the last game has to go
  // first.
  claimed = 0;
  cards.open({ draw: () => endCard(result, claimed) });
}

export function doClaim(): void {
  const pending = chessCoins.pending();
  const { ok, gain } = chessCoins.claim(pending, grantCoins);
  if (ok) {
    claimed = gain;
    toast(`领到 ${gain} 金币，今日已领 ${chessCoins.today().claimed}/${MOST_COINS}`);
  } else if (pending) {
    toast('暂时领不了，稍后再试');
  }
  // After midnight nothing is owed any more: the card says so.
  render();
}
