import { attempt } from '../core/base/attempt';
import { number } from '../core/base/read';
import { isSounding } from './audio-state';
import { findPicture, lumaOf, type Sample } from './letterbox';
import { type Box, hasStarted, partOf, type VideoPlayer } from './video-player';

/**
 * Members see a video on the card's frame surface: without black bars, and after a pause with the
 * picture that was last. Only the sizes here are drawn, however large the video is.
 */
const LIVE_WIDTH = 640;
const STILL_WIDTH = 720;
const LIVE_EVERY = 30;

/** Whether there was a picture to draw. */
function drawVideoFrame(player: VideoPlayer, maxWidth = LIVE_WIDTH): boolean {
  const { video } = player;
  const surface = frameOf(player);
  const pencil = surface?.getContext('2d');
  if (!surface || !pencil || !video.videoWidth || !video.videoHeight) return false;
  const whole = { x: 0, y: 0, width: video.videoWidth, height: video.videoHeight };
  const { x, y, width, height } = detectCrop(player) ?? whole;
  const shownWidth = Math.min(maxWidth, width);
  const shownHeight = Math.max(1, Math.round((shownWidth * height) / width));
  if (surface.width !== shownWidth) surface.width = shownWidth;
  if (surface.height !== shownHeight) surface.height = shownHeight;
  pencil.drawImage(video, x, y, width, height, 0, 0, shownWidth, shownHeight);
  return true;
}

function frameOf(player: VideoPlayer): HTMLCanvasElement | null {
  const surface = partOf(player, 'vframe');
  return surface instanceof HTMLCanvasElement ? surface : null;
}

const SAMPLE_WIDTH = 80;
let scratch: HTMLCanvasElement | null = null;

/** Looks once for each size of a video, and again as long as its pictures are dark. */
function detectCrop(player: VideoPlayer): Box | null {
  const { videoWidth, videoHeight } = player.video;
  const key = `${videoWidth}x${videoHeight}`;
  if (player.crop?.key === key) return player.crop.box;
  const sample = sampleOf(player.video);
  const found = sample ? findPicture(sample, videoWidth, videoHeight) : null;
  player.crop = found === 'dark' ? null : { key, box: found };
  return found === 'dark' ? null : found;
}

function sampleOf(video: HTMLVideoElement): Sample | undefined {
  scratch ??= document.createElement('canvas');
  scratch.width = SAMPLE_WIDTH;
  scratch.height = Math.max(1, Math.round((SAMPLE_WIDTH * video.videoHeight) / video.videoWidth));
  const pencil = scratch.getContext('2d', { willReadFrequently: true });
  pencil?.drawImage(video, 0, 0, scratch.width, scratch.height);
  return readPicture(pencil, scratch.width, scratch.height);
}

/** Nothing when the video's host does not share its pictures: they may be drawn then, but not read. */
function readPicture(
  pencil: CanvasRenderingContext2D | null,
  width: number,
  height: number,
): ImageData | undefined {
  try {
    return pencil?.getImageData(0, 0, width, height);
  } catch {
    return undefined;
  }
}

const DARK = 14;
const CORNER = 32;

function frameMostlyDark(player: VideoPlayer): boolean {
  const surface = frameOf(player);
  if (!surface) return false;
  const width = Math.min(CORNER, surface.width);
  const height = Math.min(CORNER, surface.height);
  const corner = readPicture(surface.getContext('2d'), width, height);
  return !corner || lumaOf(corner, 0, 0, width, height) < DARK;
}

export const LATEST_STILL = 0.5;

/** Past the black or fading beginning. Playback later goes on from there. */
export function askFirstFrame({ video }: VideoPlayer): void {
  if (video.dataset.frameAsked) return;
  video.dataset.frameAsked = '1';
  const duration = number(video.duration);
  video.currentTime = duration
    ? Math.min(LATEST_STILL, Math.max(0.1, duration * 0.1))
    : LATEST_STILL;
}

const MOST_PROBES = 3;

/** Draws a still. A dark one never covers a video that nobody has seen yet; another place is tried. */
export function captureFrame(player: VideoPlayer, show: boolean): void {
  const { card, video } = player;
  const isKnown = hasStarted(player);
  if (!attempt(() => drawVideoFrame(player, STILL_WIDTH))) {
    // What was last seen still stands on the surface.
    if (show && isKnown) card.classList.add('has-frame');
    return;
  }
  if (!show) return;
  if (isKnown || !frameMostlyDark(player)) {
    card.classList.add('has-frame');
  } else if (player.darkProbes < MOST_PROBES) {
    player.darkProbes++;
    const duration = number(video.duration);
    if (duration > 0.8) {
      const next = Math.max(0.18, duration * 0.14 * player.darkProbes);
      video.currentTime = Math.min(duration - 0.08, next);
    }
  }
}

export function startLiveFrames(player: VideoPlayer): void {
  stopLiveFrames(player);
  const draw = (now: number): void => {
    if (!isSounding(player.video)) return;
    player.liveFrame = requestAnimationFrame(draw);
    if (now - player.drawnAt < LIVE_EVERY) return;
    player.drawnAt = now;
    attempt(() => drawVideoFrame(player));
  };
  player.liveFrame = requestAnimationFrame(draw);
}

export function stopLiveFrames({ liveFrame }: VideoPlayer): void {
  cancelAnimationFrame(liveFrame);
}
