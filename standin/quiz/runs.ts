import { BANK, type BankQuestion, type Difficulty, shuffled } from './bank';

/** For one question. */
const LIMIT = 15_000;
/** Phones on a bad line try for so long to bring an answer that was given in time. */
const ON_THE_WAY = 60_000;

interface Asked extends BankQuestion {
  opts: string[];
  /** -1 when time ran out, null before. */
  selected: number | null;
  timeMs: number;
}

export interface Run {
  id: string;
  day: string;
  questions: Asked[];
  /** How many have been answered. */
  answered: number;
  /** When the question at hand was sent last. */
  askedAt: number;
  endReason: '' | 'wrong' | 'timeout' | 'abandon' | 'finished';
}

const SHARES: readonly (readonly [Difficulty, number])[] = [
  [1, 18],
  [2, 24],
  [3, 8],
];
/** Easy ones to begin with; the others come mixed. */
const WARM_UP = 14;

/** Questions that the member has not met yet, as long as there are any. */
export function drawRun(id: string, day: string, seen: ReadonlySet<string>): Run {
  const drawn = SHARES.flatMap(([level, count]) => {
    const all = shuffled(BANK.filter((one) => one.level === level));
    const isOld = ({ id: question }: BankQuestion) => Number(seen.has(question));
    return all.sort((one, other) => isOld(one) - isOld(other)).slice(0, count);
  });
  const order = [...drawn.slice(0, WARM_UP), ...shuffled(drawn.slice(WARM_UP))];
  const questions = order.map((one) => ({
    ...one,
    opts: shuffled([one.right, ...one.others()]),
    selected: null,
    timeMs: 0,
  }));
  return { id, day, questions, answered: 0, askedAt: 0, endReason: '' };
}

/** The question at hand. Its time begins when it is sent: the reply before may have been lost. */
export function askNext(run: Run, now: number) {
  const question = run.questions[run.answered];
  if (run.endReason || !question) return null;
  run.askedAt = now;
  return { ...shown(run, question), n: question.opts.length, remainingMs: LIMIT };
}

function shown(run: Run, question: Asked) {
  const { cat, q, opts } = question;
  const number = run.questions.indexOf(question) + 1;
  return { qid: `${run.id}-${number}`, number, cat, q, opts };
}

/** Judges an answer. The same one may come again, when its reply was lost, and counts once. */
export function judge(run: Run, qid: string, choice: number, now: number) {
  const place = Number(qid.slice(run.id.length + 1)) - 1;
  const question = run.questions[place];
  const isNew = place === run.answered && !run.endReason;
  if (question && isNew) take(run, question, choice, now);
  const selected = question?.selected ?? null;
  return {
    ...(question && selected !== null && { feedback: feedbackOn(question, selected) }),
    ...(!isNew && { already: true }),
    done: run.endReason !== '',
    next: askNext(run, now),
    score: scoreOf(run),
    answered: run.answered,
  };
}

function take(run: Run, question: Asked, choice: number, now: number): void {
  const took = now - run.askedAt;
  const isLate = took > LIMIT + ON_THE_WAY || !(choice in question.opts);
  question.selected = isLate ? -1 : choice;
  question.timeMs = isLate ? LIMIT : Math.min(LIMIT, took);
  run.answered++;
  if (isLate) run.endReason = 'timeout';
  else if (!isRight(question)) run.endReason = 'wrong';
  else if (run.answered === run.questions.length) run.endReason = 'finished';
}

function feedbackOn(question: Asked, selected: number) {
  return { ok: isRight(question), timedOut: selected < 0, selected, ...solution(question) };
}

function solution({ opts, right }: Asked) {
  return { correctPos: opts.indexOf(right), correctText: right };
}

function isRight({ opts, selected, right }: Asked): boolean {
  return selected !== null && opts[selected] === right;
}

export function scoreOf({ questions }: Run): number {
  return questions.filter(isRight).length;
}

export function timeOf({ questions }: Run): number {
  return questions.reduce((sum, { timeMs }) => sum + timeMs, 0);
}

/** The answers to questions that were never reached stay secret: they may come another day. */
export function detailsOf(run: Run) {
  return run.questions.map((question) => {
    const { selected, timeMs, exp, src } = question;
    const row = { ...shown(run, question), selected, timeMs };
    if (selected === null) return { ...row, answered: false, ok: false, status: 'open' };
    const ok = isRight(question);
    const status = ok ? 'right' : selected < 0 ? 'timeout' : 'wrong';
    return { ...row, answered: selected >= 0, ok, status, exp, src, ...solution(question) };
  });
}
