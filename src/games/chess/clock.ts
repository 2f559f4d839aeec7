/** The timers of the game; 0 while one is not running. */
export const clock = {
  /** Her turn is about to begin. */
  aiTimer: 0,
  /** She thinks; then her patience ends. */
  aiGuardTimer: 0,
  /** The last move has been played, the end is about to be told. */
  endTimer: 0,
  /** She thinks about the player's wish to take a move back. */
  undoTimer: 0,
  turnWatchTimer: 0,
};
type Timer = keyof typeof clock;

export function startTimer(timer: Timer, ms: number, run: () => void): void {
  stopTimer(timer);
  clock[timer] = window.setTimeout(() => {
    clock[timer] = 0;
    run();
  }, ms);
}

export function stopTimer(...timers: Timer[]): void {
  for (const timer of timers) {
    clearTimeout(clock[timer]);
    clock[timer] = 0;
  }
}
