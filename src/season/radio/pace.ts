/** So far (s) nobody hears a difference, and where a correction ends. */
const OFF = 0.04;
const THERE = 0.01;

/** More would be heard as another tempo. */
const MOST = 0.06;
/** In so many seconds a small difference is gone. */
const WITHIN = 3;

/**
 * How fast a player goes on that is `ahead` seconds of the others. A song that runs a little slower or
 * faster for a while is not noticed; one that jumps is.
 */
export function pace(ahead: number, now: number): number {
  const isCorrecting = now !== 1;
  if (Math.abs(ahead) < (isCorrecting ? THERE : OFF)) return 1;
  return 1 - Math.max(-MOST, Math.min(MOST, ahead / WITHIN));
}
