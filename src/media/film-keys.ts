import { closest } from '../core/markup/dom';
import { fmtVideoTime } from './player-markup';

/** By how much (s) each key moves a film from its progress bar. */
const STEPS: Readonly<Record<string, number>> = {
  ArrowLeft: -5,
  ArrowDown: -5,
  ArrowRight: 5,
  ArrowUp: 5,
  Home: Number.NEGATIVE_INFINITY,
  End: Number.POSITIVE_INFINITY,
};

const BAR = '[data-vprogress]';

document.addEventListener('keydown', (event) => {
  const bar = closest(event.target, BAR);
  const video = closest(bar, '.qnl-video')?.querySelector('video');
  const step = STEPS[event.key];
  if (!bar || !video?.duration || !step) return;
  event.preventDefault();
  video.currentTime = Math.min(video.duration, Math.max(0, video.currentTime + step));
  tell(bar, video);
});

/** Where the focus is, each change is read out, and nobody wants to hear every second of a film. */
const follow = ({ target }: Event): void => {
  const bar = closest(target, '.qnl-video')?.querySelector<HTMLElement>(BAR);
  if (bar && bar !== document.activeElement) tell(bar, target as HTMLVideoElement);
};
document.addEventListener('timeupdate', follow, true);

function tell(bar: HTMLElement, { currentTime, duration }: HTMLVideoElement): void {
  bar.ariaValueNow = String(Math.round((currentTime / (duration || 1)) * 100));
  bar.ariaValueText = fmtVideoTime(currentTime);
}
