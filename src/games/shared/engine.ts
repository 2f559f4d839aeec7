import { attempt } from '../../core/base/attempt';
import { startWorker } from '../../core/markup/dom';

/** An engine that thinks in a worker beside the page. */
export function engineAt<Question, Answer>(address: string) {
  let worker: Worker | null = null;
  let reply: ((answer: Answer | null) => void) | null = null;

  const answered = (answer: Answer | null): void => {
    const waiting = reply;
    reply = null;
    waiting?.(answer);
  };
  /** A search cannot be interrupted, only sent away with its worker. */
  const dismiss = (): void => {
    worker?.terminate();
    worker = null;
    answered(null);
  };
  const started = (): Worker => {
    if (worker) return worker;
    worker = startWorker(address);
    worker.onmessage = ({ data }: MessageEvent<Answer>) => answered(data);
    worker.onerror = dismiss;
    return worker;
  };
  return {
    /** Lets its file come while the member still thinks: on a slow line that takes longer than a move. */
    prepare: (): void => void attempt(started),

    /** Null when the phone starts no worker, or when `patience` (ms) is over. */
    ask(question: Question, patience: number): Promise<Answer | null> {
      if (reply) dismiss();
      return new Promise((resolve) => {
        const late = setTimeout(dismiss, patience);
        reply = (answer) => {
          clearTimeout(late);
          resolve(answer);
        };
        try {
          started().postMessage(question);
        } catch {
          dismiss();
        }
      });
    },
    /** Nobody waits for the answer any more. An idle worker stays, warm for the next question. */
    abandon(): void {
      if (reply) dismiss();
    },
    dismiss,
  };
}
