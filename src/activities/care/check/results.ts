import { listOf, number, text } from '../../../core/base/read';
import { toast } from '../../../shell/frame/toast';
import { paint, popCheck } from '../layer';
import { ownEntries } from '../own-entries';
import { state } from '../state';
import care from '../words.json';

const { questions, bands } = care.selfCheck;

export const MOST_POINTS = questions.length * 3;

/** What a self-check has found. It stays on this phone. */
export interface CheckResult {
  ts: number;
  score: number;
  band: string;
  bandText: string;
  answers: number[];
}

export const quizHistory = ownEntries<CheckResult>({
  key: 'qnl.mental.quiz.history',
  most: 7,
  newest: 'first',
  read: (entry) => ({
    ts: number(entry.ts),
    score: number(entry.score),
    band: text(entry.band),
    bandText: text(entry.bandText),
    answers: listOf(entry.answers, (answer) => number(answer, -1)),
  }),
});

/** How a score reads, and what may help. */
export function quizBand(score: number): { title: string; text: string } {
  const band = bands.find(({ to }) => score <= to) ?? bands.at(-1);
  return { title: band?.title ?? '', text: band?.text ?? '' };
}

export function scoreOf(answers: readonly (number | undefined)[]): number {
  return answers.reduce<number>((sum, answer) => sum + (answer ?? 0), 0);
}

export function answered(): number {
  return state.quiz.answers.filter((answer) => answer !== undefined).length;
}

/** Long enough to see that something is being counted. */
const PAUSE = 450;

export function submitQuiz(): void {
  const { quiz } = state;
  if (quiz.submitting) return;
  if (answered() < questions.length) {
    toast('还有题目未选择');
    return;
  }
  const answers = quiz.answers.map((answer) => answer ?? 0);
  quiz.submitting = true;
  paint();
  setTimeout(() => {
    // The next account begins with a record of its own.
    if (state.quiz !== quiz) return;
    const score = scoreOf(answers);
    const { title, text: advice } = quizBand(score);
    quizHistory.save([
      { ts: Date.now(), score, band: title, bandText: advice, answers },
      ...quizHistory.read(),
    ]);
    Object.assign(quiz, { submitting: false, view: 'result' });
    popCheck();
  }, PAUSE);
}
