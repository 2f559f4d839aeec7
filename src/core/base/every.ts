/** Runs it again and again, until the page, layer or visit that it belongs to has ended. */
export function every(ms: number, run: () => unknown, until: AbortSignal): void {
  const timer = setInterval(run, ms);
  until.addEventListener('abort', () => clearInterval(timer));
}
