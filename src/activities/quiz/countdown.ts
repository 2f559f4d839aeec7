import { noticeSleep, steadyNow } from '../../core/base/steady-clock';
import { byId } from '../../core/markup/dom';
import { LIMIT_MS } from './read-quiz';
import { isPlaying, state } from './state';

const TICK = 100;
const WARNED_FROM = 5000;

let timer = 0;
let onEnd = (): void => {};

/** The ring shows the time that the server has left for the question. */
export function startTimer(ms: number, end: () => void): void {
  stopTimer();
  onEnd = end;
  state.deadline = steadyNow() + ms;
  timer = window.setInterval(tickTimer, TICK);
  tickTimer();
}

export function stopTimer(): void {
  clearInterval(timer);
  timer = 0;
}

function tickTimer(): void {
  const ring = byId('qzTimer');
  if (!ring || !isPlaying()) {
    stopTimer();
    return;
  }
  const left = Math.max(0, state.deadline - steadyNow());
  ring.style.setProperty('--deg', `${Math.min(360, (left / LIMIT_MS) * 360)}deg`);
  ring.classList.toggle('warn', left <= WARNED_FROM);
  ring.textContent = String(Math.ceil(left / 1000));
  if (!left) onEnd();
}

/** A hidden page hardly ticks: whoever returns too late learns it at once. */
export function bindReturn(left: AbortSignal): void {
  noticeSleep(left);
  const look = (): void => {
    if (timer && !document.hidden) tickTimer();
  };
  document.addEventListener('visibilitychange', look, { signal: left });
}
