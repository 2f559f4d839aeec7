import { uriText } from '../../core/server/http';
import { toast } from '../../shell/frame/toast';
import { isGuest } from '../../shell/state/guest';
import { maybeAutoAccept } from './invite/accept';
import { arrive, waitFor } from './layer';
import { readDay, readResult } from './read-quiz';
import type { Result } from './records';
import { apiGet, apiPost, errText } from './server';
import { state } from './state';

/** Runs that this opening has given up. One that stays unfinished must not hold the quiz up for ever. */
let settled = new Set<string>();
/** The day was asked again because it did not name its run. */
let askedAgain = false;

export function loadFirst(): void {
  settled = new Set();
  askedAgain = false;
  void loadState();
}

/** Shows the day as the server has it. A run that was left is never taken up again. */
export async function loadState(): Promise<void> {
  const isWanted = waitFor('intro', '正在加载今天的答题…');
  try {
    const day = readDay(await apiGet('/api/quiz/state'));
    if (!isWanted() || isGuest()) return;
    state.data = day;
    // A day without the quiz has no board of its own.
    if (day.open === false) state.boardTab = 'all';
    const { attempt, today } = day;
    if (attempt && !attempt.done) {
      await settle(attempt.id);
      if (isWanted()) await loadState();
    } else if (today.done && !today.canStart) {
      await loadResult();
    } else {
      arrive('intro');
      maybeAutoAccept();
    }
  } catch (error) {
    if (!isWanted()) return;
    state.data = null;
    showTrouble(error);
  }
}

async function settle(attemptId: string): Promise<void> {
  if (settled.has(attemptId)) throw new Error('quiz: this run does not end');
  await apiPost('/api/quiz/abandon', { attemptId });
  settled.add(attemptId);
}

export async function loadResult(): Promise<void> {
  const id = state.data?.attempt?.id || state.result?.summary.id;
  if (!id) {
    if (askedAgain) {
      showTrouble(new Error('quiz: the day names no run'));
      return;
    }
    askedAgain = true;
    await loadState();
    return;
  }
  const isWanted = waitFor('result', '正在整理今天的答题结果…');
  try {
    const result = await fetchResult(id);
    if (!isWanted()) return;
    state.result = result;
    arrive('result');
  } catch (error) {
    if (!isWanted()) return;
    showTrouble(error);
  }
  maybeAutoAccept();
}

export async function loadDetail(): Promise<void> {
  const id = state.data?.attempt?.id;
  const { result, view } = state;
  if (result?.details && (!id || result.summary.id === id)) {
    arrive('detail');
    return;
  }
  if (!id) return;
  const isWanted = waitFor(view, '正在整理答题详情…');
  try {
    const loaded = await fetchResult(id);
    if (!isWanted()) return;
    state.result = loaded;
    arrive('detail');
  } catch (error) {
    if (!isWanted()) return;
    toast(errText(error));
    arrive(view);
  }
  maybeAutoAccept();
}

async function fetchResult(id: string): Promise<Result> {
  const result = readResult(await apiGet(`/api/quiz/result?attemptId=${uriText(id)}`));
  if (!result) throw new Error('quiz: no run in this result');
  return result;
}

/** The intro says why, and offers the way on. */
function showTrouble(error: unknown): void {
  state.error = errText(error);
  arrive('intro');
}
