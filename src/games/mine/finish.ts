import { VERSION } from '../../core/base/identity';
import { grantCoins } from '../../hut/coins/wallet';
import type { Result } from '../shared/daily-coins';
import { reportWin } from '../shared/first-wins';
import { count, FLAG, OPEN, safeDone, safeTotal } from './field';
import { hardRewarded, keepGame, type MineRecord, markHardReward } from './history';
import { plans } from './plans';
import { elapsedMs, type Race } from './race';
import { endCard } from './screens/cards';
import { sfxWin } from './sounds';
import { cards } from './stage';

const FIRST_WIN = 20;

export function finish(race: Race, result: Result, reason = reasonOf(race, result)): void {
  if (race.result) return;
  plans.drop();
  race.result = result;
  race.endedAt = Date.now();
  const sec = Math.round(elapsedMs(race, race.endedAt) / 1000);
  const isHardWin = result === 'win' && race.diff === 'hard';
  const reward = isHardWin ? payFirstWin() : 0;
  if (isHardWin) {
    const extra = { durationSec: sec, ver: VERSION };
    void reportWin({ game: 'mine', level: 'hard', name: '扫雷困难', places: 3, extra });
  }
  const ended: MineRecord = { ...recordOf(race), r: result, t: race.endedAt, sec, reward, reason };
  keepGame(ended);
  sfxWin(result === 'win');
  cards.open({ draw: () => endCard(ended) });
}

/** For the first hard win of a day; how much it was. */
function payFirstWin(): number {
  if (hardRewarded()) return 0;
  try {
    grantCoins(FIRST_WIN, '扫雷困难首胜');
  } catch {
    return 0;
  }
  markHardReward();
  return FIRST_WIN;
}

function reasonOf({ p, a }: Race, result: Result): string {
  if (result === 'draw') return '你们在同一刻完成，判为平局。';
  const isWon = result === 'win';
  const [first, last] = isWon ? [p, a] : [a, p];
  const how = safeDone(first) ? '安全格全部翻开' : '全部雷已标出';
  const left = safeTotal(last) - count(last, OPEN);
  return isWon
    ? `你先完成了：${how}，芷歌还剩 ${left} 格没翻完。`
    : `芷歌先完成了：${how}，你这边还剩 ${left} 格没翻完。`;
}

function recordOf({ level, p, a }: Race) {
  return {
    d: level.label,
    w: level.w,
    h: level.w,
    m: level.m,
    safe: safeTotal(p),
    p: count(p, OPEN),
    a: count(a, OPEN),
    pf: count(p, FLAG),
    af: count(a, FLAG),
    ps: p.state.join(''),
    as: a.state.join(''),
    ms: p.mineMap.join(''),
    ams: a.mineMap.join(''),
  };
}
