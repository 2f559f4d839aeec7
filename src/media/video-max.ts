import { scrollArea } from '../shell/scroll';
import type { VideoPlayer } from './video-player';

const ZOOM_IN = 260;
const ZOOM_OUT = 220;

/** Fills the screen with a video, and gives its place on the page back. */
export function toggleVideoMax({ card }: VideoPlayer): void {
  const area = scrollArea();
  const top = area?.scrollTop ?? 0;
  if (isMaximised(card)) {
    card.classList.replace('qnl-video-max', 'qnl-video-zoom-out');
    setTimeout(() => {
      card.classList.remove('qnl-video-zoom-out');
      document.body.classList.remove('qnl-video-maxing');
      for (const gap of document.querySelectorAll('.qnl-video-ph')) gap.remove();
      const restore = (): void => {
        if (area) area.scrollTop = top;
      };
      restore();
      requestAnimationFrame(restore);
    }, ZOOM_OUT);
    return;
  }
  // Keeps the page from closing over the place that the video leaves.
  const gap = document.createElement('div');
  gap.className = 'qnl-video-ph';
  gap.style.height = `${Math.round(card.getBoundingClientRect().height)}px`;
  card.before(gap);
  card.classList.add('qnl-video-max', 'qnl-video-zoom-in');
  document.body.classList.add('qnl-video-maxing');
  if (document.fullscreenElement) void document.exitFullscreen().catch(() => {});
  setTimeout(() => card.classList.remove('qnl-video-zoom-in'), ZOOM_IN);
}

export function isMaximised(card: HTMLElement): boolean {
  return card.classList.contains('qnl-video-max');
}
