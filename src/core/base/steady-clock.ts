/**
 * Milliseconds that only run forwards. The phone's time of day will not do for what is counted: members and
 * networks set it, and songs and deadlines would jump with it.
 */
export function steadyNow(): number {
  return performance.now() + slept;
}

/** A phone that sleeps halts the clock above, but not the radio, nor a server that waits for an answer. */
let slept = 0;
/** When somebody last looked, by both clocks. */
let looked = { wall: 0, steady: 0 };

const SLEEP = 1000;

/** While something is counted, by however many. Asleep is only who is not looked at. */
export function noticeSleep(until: AbortSignal): void {
  looked = bothClocks();
  const look = (): void => {
    const now = bothClocks();
    const missing = now.wall - looked.wall - (now.steady - looked.steady);
    if (!document.hidden && missing > SLEEP) slept += missing;
    looked = now;
  };
  document.addEventListener('visibilitychange', look, { signal: until });
}

function bothClocks(): typeof looked {
  return { wall: Date.now(), steady: performance.now() };
}
