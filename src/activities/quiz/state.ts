import type { Markup } from '../../core/markup/html';
import type { BoardTab, Day, Feedback, Question, Result, Today } from './records';

/** What the quiz shows and waits for. Every opening begins anew. */
export const state = fresh();

function fresh() {
  return {
    data: null as Day | null,
    result: null as Result | null,
    view: 'intro' as 'intro' | 'play' | 'result' | 'detail',
    boardTab: 'daily' as BoardTab,
    /** What is said in place of a screen that is still being fetched. */
    waiting: '',
    /** Why the last load failed; the intro shows it. */
    error: '',

    current: null as Question | null,
    /** When the time for it runs out, by the clock that only runs forwards. */
    deadline: 0,
    /** From the answer until the next question no other answer is taken. */
    lock: false,
    /** The option taken, -1 when time ran out, null before. */
    choice: null as number | null,
    feedback: null as Feedback | null,

    /** A run is being drawn. Here and not in `once`: a new opening may begin while the last one still waits. */
    busy: false,
    veil: false,
    asksExit: false,
    exiting: false,

    /** The friend's invitation in hand. */
    inviteToken: '',
    inviteBusy: null as 'create' | 'accept' | null,
    autoAcceptToken: '',
    inviteNotice: '',
    inviteNoticeToken: '',

    /** What lies over the screen: news of an invitation above the picture of a result. */
    inviteCard: null as Markup | null,
    pictureCard: null as Markup | null,
  };
}

export function beginAnew(): void {
  Object.assign(state, fresh());
  newStep();
}

/**
 * Whatever leads the member to another screen is a step. Replies and delays of the step before ask
 * whether it still is the one, so that nothing late takes the screen away.
 */
let step = 0;

export function newStep(): () => boolean {
  step++;
  return thisStep();
}

export function thisStep(): () => boolean {
  const mine = step;
  return () => mine === step;
}

/** A question of an unfinished run is on the screen. */
export function isPlaying(): boolean {
  return state.view === 'play' && state.data?.attempt?.done === false;
}

/**
 * Whether the day is over with the run that is being played. Some servers count it from its beginning, others
 * once it has ended; both say whether one has ended before it.
 */
export function isLastRun({ done, canStart, attemptsUsed, maxAttempts }: Today): boolean {
  const runs = Math.max(attemptsUsed, done ? 2 : 1);
  return !canStart || runs >= maxAttempts;
}

/** The member must not be disturbed: a run is played, or about to begin. */
export function isEngaged(): boolean {
  return state.view === 'play' || state.busy;
}
