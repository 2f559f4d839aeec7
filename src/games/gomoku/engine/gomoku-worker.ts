import { chooseMove, type Question } from './choose';

/** She thinks beside the page, which stays free for the member's finger. */
globalThis.onmessage = ({ data }: MessageEvent<Question>) => {
  globalThis.postMessage(chooseMove(data));
};
