/**
 * Calls at every full second from now. It follows the clock, not its own calls: a phone that dims its
 * screen makes them late or leaves some out, and what is counted goes on all the same.
 */
export function everySecond(tick: (seconds: number) => void, from = 0): () => void {
  const start = Date.now() - from * 1000;
  let seconds = from;
  let timer: ReturnType<typeof setTimeout>;
  const wait = (): void => {
    const due = start + (seconds + 1) * 1000 - Date.now();
    timer = setTimeout(next, Math.min(1000, Math.max(0, due)));
  };
  const next = (): void => {
    // A timer may come a little early, and a clock may be set back.
    seconds = Math.max(seconds + 1, Math.round((Date.now() - start) / 1000));
    wait();
    tick(seconds);
  };
  wait();
  return () => clearTimeout(timer);
}
