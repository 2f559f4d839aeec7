import { byId } from '../../core/markup/dom';
// The wallet comes along with whoever pays into it.
import { grantCoins } from '../../hut/coins/wallet';
import { toast } from '../../shell/frame/toast';
import { belongings } from '../../shell/state/belongings';
import { isGuest } from '../../shell/state/guest';
import { paint } from '../overlay';
import { apiPost } from '../server';
import { type Mode, QUESTIONS } from './questions';
import { firstOf, isRewarded, savedResult, saveResult, setRewarded } from './record';
import { calc, type Letter, type Result } from './score';

interface Test {
  screen: 'start' | 'question' | 'waiting' | 'result';
  /** Of the test that was started last. */
  mode: Mode;
  /** The question on the screen, from 0. */
  i: number;
  answers: (Letter | undefined)[];
  /** It shows for a moment before the next question comes. */
  picked: Letter | null;
  result: Result | null;
  /** What the server has said last; null until it says anything. */
  isFirst: boolean | null;
}

/** Outlives the overlay, but not the account. */
export let test: Test = newTest();
belongings.push(() => {
  test = newTest();
});

function newTest(): Test {
  return {
    screen: 'start',
    mode: 'short',
    i: 0,
    answers: [],
    picked: null,
    result: null,
    isFirst: null,
  };
}

const PICKED_FOR = 180;
const COINS = 30;

/** Opens with what the test found before. One that was not finished begins anew. */
export function enterTest(): void {
  const result = savedResult();
  Object.assign(test, { picked: null, result, screen: result ? 'result' : 'start' });
  paint();
}

export function startScreen(): void {
  Object.assign(test, { picked: null, result: null, screen: 'start' });
  paint();
}

export function begin(mode: Mode): void {
  Object.assign(test, { mode, i: 0, answers: [], picked: null, screen: 'question' });
  paint();
}

export function previous(): void {
  if (test.picked || !test.i) return;
  ask(test.i - 1);
}

/** Large letters make a question longer than the screen: each is read from its beginning. */
function ask(i: number): void {
  test.i = i;
  paint();
  byId('svMbtiBody')?.scrollTo(0, 0);
}

export function pick(letter: Letter): void {
  if (test.picked) return;
  test.picked = letter;
  paint();
  const { answers, i } = test;
  setTimeout(() => {
    // The member has left this question in another way.
    if (test.answers !== answers || !test.picked) return;
    test.picked = null;
    answers[i] = letter;
    if (i + 1 < QUESTIONS[test.mode].length) ask(i + 1);
    else void finish();
  }, PICKED_FOR);
}

async function finish(): Promise<void> {
  const mine = test;
  const result = calc(mine.answers);
  saveResult(result);
  Object.assign(mine, { result, screen: 'waiting' });
  paint();
  // Of a guest the server takes none, and what they are like is nobody's business.
  const reply = isGuest()
    ? null
    : await apiPost('/api/mbti/submit', { type: result.type }).catch(() => null);
  // The account has left.
  if (mine !== test) return;
  mine.isFirst = firstOf(reply) ?? mine.isFirst;
  if (mine.screen === 'waiting') mine.screen = 'result';
  paint();
  reward(mine.isFirst);
}

/** Once on this phone. What the server does not say is taken for a first time. */
function reward(isFirst: boolean | null): void {
  if (isRewarded()) {
    toast('已领取过首次奖励，重测不再发金币');
  } else if (isFirst !== false) {
    setRewarded();
    grantCoins(COINS, '首次完成 MBTI 测试');
    toast('首次完成 MBTI · 获得 30 金币');
  }
}
