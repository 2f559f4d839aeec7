import { choose, type Question } from './choose';

/** She thinks beside the page, which stays free for the player's finger. */
globalThis.onmessage = ({ data }: MessageEvent<Question>) => {
  globalThis.postMessage(choose(data));
};
