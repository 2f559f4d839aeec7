import { aiChoose, type Choice, type Question } from './choose';

/** Null in it: the side cannot move. */
export interface Answer {
  choice: Choice | null;
}

/** Runs beside the page, which stays free for the member's finger while she thinks. */
globalThis.onmessage = ({ data }: MessageEvent<Question>) => {
  const answer: Answer = { choice: aiChoose(data, () => performance.now(), Math.random) };
  globalThis.postMessage(answer);
};
