/**
 * What is still to come in a game: her move, the end of an animation. A new game, another screen or a
 * move taken back drops all of it at once, so that nothing late can reach another game.
 */
export function gamePlans() {
  let plans = new AbortController();
  return {
    drop(): void {
      plans.abort();
      plans = new AbortController();
    },
    later(ms: number, run: () => void): void {
      const timer = setTimeout(run, ms);
      plans.signal.addEventListener('abort', () => clearTimeout(timer));
    },
    /** Aborted when what is planned now is dropped. */
    get signal(): AbortSignal {
      return plans.signal;
    },
  };
}
