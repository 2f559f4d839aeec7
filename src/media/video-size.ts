import { keepPlace } from '../shell/page/scroll';
import { ui } from '../shell/state/ui';
import { askFirstFrame } from './video-frames';
import { hasStarted, type VideoPlayer } from './video-player';

/** A card takes the shape of its video once that is known, but never under a scrolling finger. */
const RESTS_AFTER = 900;
const ASK_EVERY = 200;
const MOST_TRIES = 29;

/** Asks the server for the size and length of the video, once. */
export function loadMeta(player: VideoPlayer): void {
  if (player.isLoading) return;
  player.isLoading = true;
  const { video } = player;
  if (video.preload !== 'auto') video.preload = 'metadata';
  video.load();
  ensureMeta(player);
}

/** Not every web view tells when the size is known. */
export function ensureMeta(player: VideoPlayer): void {
  if (applyMeta(player) || player.sizePoll) return;
  player.sizePoll = window.setInterval(() => {
    const isKnown = applyMeta(player);
    if (!isKnown && ++player.sizeTries < MOST_TRIES) return;
    clearInterval(player.sizePoll);
    player.sizePoll = 0;
    if (isKnown && player.video.paused) askFirstFrame(player);
  }, ASK_EVERY);
}

/** Whether the card has the shape of its video now. */
function applyMeta(player: VideoPlayer): boolean {
  const { card, video } = player;
  const { videoWidth, videoHeight } = video;
  if (!videoWidth || !videoHeight || !card.isConnected) return false;
  const shape = `${videoWidth} / ${videoHeight}`;
  const shown = card.style.getPropertyValue('--ar');
  if (shown === shape || (shown && hasStarted(player))) return true;
  if (Date.now() - (ui.lastScrollAt ?? 0) < RESTS_AFTER) {
    player.shapeTimer ||= window.setTimeout(() => {
      player.shapeTimer = 0;
      applyMeta(player);
    }, RESTS_AFTER);
    return false;
  }
  keepPlace(() => {
    card.style.setProperty('--ar', shape);
    card.classList.toggle('portrait', videoHeight > videoWidth);
  });
  return true;
}
