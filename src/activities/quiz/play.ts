import { steadyNow } from '../../core/base/steady-clock';
import { toast } from '../../shell/frame/toast';
import { isGuest } from '../../shell/state/guest';
import { startTimer, stopTimer } from './countdown';
import { arrive, layer } from './layer';
import { loadResult, loadState } from './load';
import { readDay, readVerdict } from './read-quiz';
import type { Question, Verdict } from './records';
import { apiPost, errText, sendAnswer } from './server';
import { goLogin } from './sign-in';
import { isPlaying, newStep, state, thisStep } from './state';

/** How long the veil is seen at least. */
const VEIL = 360;
/** A judgement is read before the next question comes, and a little longer when it was the last. */
const NEXT_AFTER = 620;
const RESULT_AFTER = 1000;
const RELOAD_AFTER = 500;

export async function startQuiz(): Promise<void> {
  if (state.busy) return;
  if (isGuest()) {
    goLogin();
    return;
  }
  const isWanted = newStep();
  state.busy = true;
  state.veil = true;
  layer.paint();
  const sentAt = steadyNow();
  try {
    const day = readDay(await apiPost('/api/quiz/start'));
    if (!isWanted()) return;
    state.busy = false;
    state.data = day;
    const { attempt } = day;
    if (attempt?.done) {
      state.veil = false;
      await loadResult();
      return;
    }
    if (!attempt?.current) throw new Error('没有拿到第一题');
    ask(attempt.current);
    setTimeout(liftVeil, Math.max(0, VEIL - (steadyNow() - sentAt)));
  } catch (error) {
    if (!isWanted()) return;
    state.busy = false;
    state.veil = false;
    toast(errText(error));
    void loadState();
  }
}

function liftVeil(): void {
  state.veil = state.busy;
  layer.paint();
}

function ask(question: Question): void {
  state.current = question;
  state.lock = false;
  state.choice = null;
  state.feedback = null;
  arrive('play');
  startTimer(question.remainingMs, () => void answer(-1));
}

/** An option by its place, or -1 when the time has run out. It counts once. */
export async function answer(choice: number): Promise<void> {
  const { current, data, lock } = state;
  if (lock || !current || !isPlaying()) return;
  const isWanted = thisStep();
  const after = (ms: number, next: () => unknown): void => {
    setTimeout(() => isWanted() && next(), ms);
  };
  state.lock = true;
  state.choice = choice;
  stopTimer();
  layer.paint();
  try {
    const body = { attemptId: data?.attempt?.id ?? '', qid: current.qid, choice };
    const verdict = readVerdict(await sendAnswer(body, isWanted));
    if (!isWanted()) return;
    state.feedback = verdict.feedback;
    note(verdict);
    layer.paint();
    const { done, next } = verdict;
    if (done) after(RESULT_AFTER, showResult);
    else if (next) after(NEXT_AFTER, () => ask(next));
    else void loadState();
  } catch (error) {
    if (!isWanted()) return;
    toast(errText(error));
    after(RELOAD_AFTER, loadState);
  }
}

/** Once the run has ended nobody is asked about leaving it. */
function note({ done, score, answered }: Verdict): void {
  const { attempt } = state.data ?? {};
  if (attempt) Object.assign(attempt, { done, score, answered });
}

/** Until then the day tells of the runs before this one. */
function showResult(): void {
  if (state.data) state.data.today.done = true;
  void loadResult();
}

/** Leaves the run, which then counts as lost. */
export async function confirmExit(): Promise<void> {
  if (state.exiting) return;
  const { left } = layer;
  state.exiting = true;
  layer.paint();
  try {
    await apiPost('/api/quiz/abandon', { attemptId: state.data?.attempt?.id ?? '' });
    // It may have ended by itself meanwhile, and its result is on the way.
    if (left.aborted || !isPlaying()) return;
    toast('已退出，按错误结算');
    void loadResult();
  } catch (error) {
    if (!left.aborted) toast(errText(error));
  } finally {
    if (!left.aborted) {
      state.exiting = false;
      layer.paint();
    }
  }
}
