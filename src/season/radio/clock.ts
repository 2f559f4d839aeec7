/**
 * Milliseconds that only run forwards. The phone's time of day will not do for music in step: members and
 * networks set it, and every song would jump with it.
 */
export function steadyNow(): number {
  return performance.now() + slept;
}

/** A phone that sleeps halts the clock above, but not the radio. */
let slept = 0;

const SLEEP = 1000;

/** While somebody listens. Asleep is only who is not looked at. */
export function noticeSleep(until: AbortSignal): void {
  let left = { wall: Date.now(), steady: performance.now() };
  const look = (): void => {
    const now = { wall: Date.now(), steady: performance.now() };
    const missing = now.wall - left.wall - (now.steady - left.steady);
    if (!document.hidden && missing > SLEEP) slept += missing;
    left = now;
  };
  document.addEventListener('visibilitychange', look, { signal: until });
}
