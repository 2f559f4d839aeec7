import { isMaximised } from './video-max';
import { stopWaiting, type VideoPlayer } from './video-player';
import { loadMeta } from './video-size';
import { pauseVideo } from './videos';

/** Metadata come a little early; the whole video is worth loading once most of it is in sight. */
const EARLY = '120px 0px';
const MOST = 0.55;
const LEAVES_AFTER = 440;

/** Loads a video when its card comes into sight, and pauses it when the card has left. */
export function watchSight(player: VideoPlayer): void {
  const { card, video } = player;
  if (!('IntersectionObserver' in window)) {
    setTimeout(loadMeta, 200, player);
    return;
  }
  // The margin counts from the area that scrolls: inside of it nothing is seen beyond its edge.
  const root = card.closest('.scroll, .chat-scroll');
  const arriving = new IntersectionObserver(
    (reports) => {
      const sight = reports.at(-1);
      if (!sight?.isIntersecting) return;
      loadMeta(player);
      if (sight.intersectionRatio < MOST) return;
      video.preload = 'auto';
      arriving.disconnect();
    },
    { root, rootMargin: EARLY, threshold: [0, MOST] },
  );
  arriving.observe(card);

  let leaving = 0;
  const watching = new IntersectionObserver(
    (reports) => {
      if (reports.at(-1)?.isIntersecting) {
        clearTimeout(leaving);
        leaving = 0;
      } else if (!leaving && !isMaximised(card)) {
        leaving = window.setTimeout(() => {
          leaving = 0;
          if (isMaximised(card)) return;
          stopWaiting(player);
          if (!video.paused) pauseVideo(video);
        }, LEAVES_AFTER);
      }
    },
    { threshold: 0.01 },
  );
  watching.observe(card);
}
