/** Takes the bytes sent so far and gives the speed to show, in bytes a second. */
export type SpeedMeter = (loaded: number) => number;

/** For a file sent in one piece: never far below the average, so that a short stall does not alarm. */
export function wholeSpeed(): SpeedMeter {
  const begun = performance.now();
  let at = begun;
  let before = 0;
  return (loaded) => {
    const now = performance.now();
    const speed = Math.max(0, (loaded - before) / Math.max(0.001, (now - at) / 1000));
    const seconds = (now - begun) / 1000;
    at = now;
    before = loaded;
    return seconds > 1 ? Math.max(speed, (0.6 * loaded) / seconds) : speed;
  };
}

/** For several parts at once, whose reports come in bursts: smoothed, and held near the average. */
export function partsSpeed(): SpeedMeter {
  const begun = performance.now();
  let at = begun;
  let before = 0;
  let speed = 0;
  return (loaded) => {
    const now = performance.now();
    if (now - at <= 250) return speed;
    const present = Math.max(0, (loaded - before) / ((now - at) / 1000));
    speed = speed ? 0.65 * speed + 0.35 * present : present;
    const seconds = (now - begun) / 1000;
    if (seconds > 2) speed = Math.min(speed, (1.15 * loaded) / seconds);
    at = now;
    before = loaded;
    return speed;
  };
}
