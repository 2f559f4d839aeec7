import { aiChoose, type Question } from './choose';

/** Runs beside the page, which stays free for the member's finger while she thinks. */
globalThis.onmessage = ({ data }: MessageEvent<Question>) => {
  globalThis.postMessage(aiChoose(data, () => performance.now(), Math.random));
};
