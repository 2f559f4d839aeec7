import type { OpenLayer } from '../shell/frame/layers';
import { putOnTop, takeAway } from '../shell/frame/on-top';
import { BLACK } from '../shell/frame/system-bars';
import { scrollArea } from '../shell/page/scroll';
import type { VideoPlayer } from './video-player';

const ZOOM_IN = 260;
const ZOOM_OUT = 220;

/** The film that fills the screen, with its card's place on the page. */
let largest: OpenLayer | null = null;

/** Fills the screen with a video, and gives its place on the page back. */
export function toggleVideoMax({ card }: VideoPlayer): void {
  if (isMaximised(card)) largest?.close();
  else maximise(card);
}

export function isMaximised(card: HTMLElement): boolean {
  return largest?.element === card;
}

function maximise(card: HTMLElement): void {
  const area = scrollArea();
  const top = area?.scrollTop ?? 0;
  // Keeps the page from closing over the place that the video leaves.
  const gap = document.createElement('div');
  gap.className = 'qnl-video-ph';
  gap.style.height = `${Math.round(card.getBoundingClientRect().height)}px`;
  card.before(gap);
  card.classList.add('qnl-video-max', 'qnl-video-zoom-in');
  document.body.classList.add('qnl-video-maxing');
  if (document.fullscreenElement) void document.exitFullscreen().catch(() => {});
  setTimeout(() => card.classList.remove('qnl-video-zoom-in'), ZOOM_IN);

  const close = (): void => {
    largest = null;
    takeAway(layer);
    card.classList.replace('qnl-video-max', 'qnl-video-zoom-out');
    setTimeout(() => {
      card.classList.remove('qnl-video-zoom-out');
      card.style.zIndex = '';
      document.body.classList.remove('qnl-video-maxing');
      gap.remove();
      const restore = (): void => {
        if (area) area.scrollTop = top;
      };
      restore();
      requestAnimationFrame(restore);
    }, ZOOM_OUT);
  };
  const layer: OpenLayer = {
    element: card,
    back: close,
    close,
    bars: () => ({ status: BLACK, darkIcons: false, foot: BLACK }),
    isOfPage: true,
  };
  largest = layer;
  putOnTop(layer);
}
