import { isSounding } from './audio-state';
import { stopInlineLive } from './inline-clips';
import { playerOf, stopWaiting } from './video-player';

const VIDEOS = '.qnl-video video';

function allVideos(): HTMLVideoElement[] {
  return [...document.querySelectorAll<HTMLVideoElement>(VIDEOS)];
}

export function anyVideoPlaying(): boolean {
  return allVideos().some(isSounding);
}

/** The member has begun to watch one. Paused ones count too: their place must not get lost. */
export function anyVideoStarted(): boolean {
  return startedVideos().length > 0;
}

const NEAR = 120;

export function anyVideoStartedNearView(): boolean {
  return startedVideos().some((video) => {
    const { top, bottom } = (cardOf(video) ?? video).getBoundingClientRect();
    // Asked for only here: the answer costs a layout, and mostly no video has started.
    return bottom > -NEAR && top < (window.innerHeight || 800) + NEAR;
  });
}

function startedVideos(): HTMLVideoElement[] {
  return allVideos().filter((video) => !video.ended && cardOf(video)?.dataset.started === '1');
}

/** Only one video plays at a time. */
export function pauseAllVideos(except?: HTMLVideoElement): void {
  stopInlineLive(except);
  for (const video of allVideos()) {
    if (video !== except) pauseVideo(video);
  }
}

export function pauseVideo(video: HTMLVideoElement): void {
  const player = playerOf(video);
  if (player) stopWaiting(player);
  video.pause();
  // Some web views keep the sound running.
  video.muted = true;
}

export function markVideoUserPlay(video: HTMLVideoElement): void {
  cardOf(video)?.setAttribute('data-user-play', '1');
}

/** Some web views start the videos of a feed by themselves. Hears every start before its own player. */
export function blockUnrequestedPlay({ target }: Event): void {
  if (!(target instanceof HTMLVideoElement) || !target.matches('.qnl-video-el')) return;
  if (cardOf(target)?.dataset.userPlay !== '1') pauseVideo(target);
}

function cardOf(video: HTMLVideoElement): HTMLElement | null {
  return video.closest<HTMLElement>('.qnl-video');
}
