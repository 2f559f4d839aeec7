/** One video card of a page, and what it is doing. */
export interface VideoPlayer {
  readonly card: HTMLElement;
  /** Decodes and sounds. What members see is drawn on the card's frame surface. */
  readonly video: HTMLVideoElement;
  /** What the cover says when nothing is wrong. */
  readonly coverCopy: readonly Node[];

  /** Metadata have been asked for. */
  isLoading: boolean;
  /** Looks for the size of the video until it is known. */
  sizePoll: number;
  sizeTries: number;
  /** The card takes its new shape once the page rests. */
  shapeTimer: number;

  /** The part of the picture without black bars; null while it is not known. */
  crop: Crop | null;
  darkProbes: number;
  liveFrame: number;
  drawnAt: number;

  /** The member has asked for it, and it starts as soon as enough has arrived. Gives up after a while. */
  waiting: number;
  bufferTimer: number;
  /** Where it was (s), for when its address has to be loaded anew. */
  position: number;
  hasFailed: boolean;
  hasRetried: boolean;
}

interface Crop {
  /** The size that it holds for. */
  key: string;
  /** The whole picture without one. */
  box: Box | null;
}

export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Parts of the card by their marks. All may be missing: then only what they do is missing. */
export type VideoPart =
  | 'vframe'
  | 'vcover'
  | 'vtoggle'
  | 'vprogress'
  | 'vfill'
  | 'vknob'
  | 'vnow'
  | 'vtotal'
  | 'vspeedbtn'
  | 'vmenu'
  | 'vreplay'
  | 'vbuffer';

export function partOf({ card }: VideoPlayer, part: VideoPart): HTMLElement | null {
  return card.querySelector<HTMLElement>(`[data-${part}]`);
}

const players = new WeakMap<HTMLVideoElement, VideoPlayer>();

export function createPlayer(card: HTMLElement, video: HTMLVideoElement): VideoPlayer {
  const player: VideoPlayer = {
    card,
    video,
    coverCopy: [...(card.querySelector('.qnl-video-cover-copy')?.childNodes ?? [])],
    isLoading: false,
    sizePoll: 0,
    sizeTries: 0,
    shapeTimer: 0,
    crop: null,
    darkProbes: 0,
    liveFrame: 0,
    drawnAt: 0,
    waiting: 0,
    bufferTimer: 0,
    position: 0,
    hasFailed: false,
    hasRetried: false,
  };
  players.set(video, player);
  return player;
}

export function playerOf(video: HTMLVideoElement): VideoPlayer | undefined {
  return players.get(video);
}

/** It has shown its first moving picture, and has not been taken from the page since. */
export function hasStarted({ card }: VideoPlayer): boolean {
  return card.dataset.started === '1';
}

/** The member no longer waits for it to start. */
export function stopWaiting(player: VideoPlayer): void {
  clearTimeout(player.waiting);
  player.waiting = 0;
  setBuffer(player, false);
}

/** Short waits pass unseen, and so does loading that nobody has asked for. */
const BUFFER_SHOWS_AFTER = 900;

export function setBuffer(player: VideoPlayer, on: boolean): void {
  const layer = partOf(player, 'vbuffer');
  if (!on) {
    clearTimeout(player.bufferTimer);
    player.bufferTimer = 0;
    layer?.classList.remove('show');
  } else if (layer && isHeldUp(player) && !player.bufferTimer) {
    player.bufferTimer = window.setTimeout(() => {
      player.bufferTimer = 0;
      layer.classList.toggle('show', isHeldUp(player));
    }, BUFFER_SHOWS_AFTER);
  }
}

/** A slow network alone is no reason: what has arrived may last to the end. */
function isHeldUp({ video, waiting }: VideoPlayer): boolean {
  return waiting > 0 || (!video.paused && video.readyState < video.HAVE_FUTURE_DATA);
}
