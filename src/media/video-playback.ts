import { setMarkup } from '../core/markup/dom';
import { html, type Markup } from '../core/markup/html';
import { withParameter } from '../core/markup/media-address';
import { toast } from '../shell/frame/toast';
import { pauseCommunityAudio } from './post-audio';
import { stopAllBackgroundAudio } from './stop-audio';
import { partOf, setBuffer, stopWaiting, type VideoPlayer } from './video-player';
import { loadMeta } from './video-size';
import { markVideoUserPlay, pauseAllVideos, pauseVideo } from './videos';

/** So much (s) must have arrived before a video starts. */
const ENOUGH = 1.5;
const GIVES_UP_AFTER = 22_000;

/** The member wants to watch it. The sound comes with the first picture. */
export function play(player: VideoPlayer): void {
  const { video } = player;
  if (player.hasFailed) {
    retryVideo(player);
    return;
  }
  if (!video.paused) return;
  markVideoUserPlay(video);
  stopAllBackgroundAudio();
  video.muted = true;
  pauseAllVideos(video);
  loadMeta(player);
  video.preload = 'auto';
  if (hasEnough(player)) startPlayback(player);
  else waitForEnough(player);
}

function hasEnough({ video }: VideoPlayer): boolean {
  const ahead = bufferedAhead(video);
  const isAll = video.currentTime + ahead >= video.duration - 0.25;
  return video.readyState >= video.HAVE_FUTURE_DATA && (ahead >= ENOUGH || isAll);
}

function bufferedAhead({ buffered, currentTime }: HTMLVideoElement): number {
  for (let i = 0; i < buffered.length; i++) {
    const end = buffered.end(i);
    if (buffered.start(i) <= currentTime + 0.25 && end > currentTime) return end - currentTime;
  }
  return 0;
}

function waitForEnough(player: VideoPlayer): void {
  if (player.waiting) return;
  player.waiting = window.setTimeout(() => {
    const hasPicture = player.video.readyState >= player.video.HAVE_CURRENT_DATA;
    if (hasPicture) startPlayback(player);
    else {
      stopWaiting(player);
      toast('网络较慢，视频还在缓冲，可以再等一会儿或点一下重试');
    }
  }, GIVES_UP_AFTER);
  setBuffer(player, true);
}

/** More has arrived. `canPlay` is the browser's own word that it will do. */
export function onMoreData(player: VideoPlayer, canPlay: boolean): void {
  if (player.waiting && (canPlay || hasEnough(player))) startPlayback(player);
}

function startPlayback(player: VideoPlayer): void {
  stopWaiting(player);
  player.video.play().catch(() => {
    // The cover still offers to play it.
  });
}

export function togglePlay(player: VideoPlayer): void {
  if (player.video.paused) {
    play(player);
    return;
  }
  pauseVideo(player.video);
  pauseCommunityAudio();
}

export function resetPlay(player: VideoPlayer): void {
  player.video.currentTime = 0;
  partOf(player, 'vreplay')?.classList.remove('show');
  play(player);
}

/** Asks for the video under an address that no stored failure answers, then plays it. */
function retryVideo(player: VideoPlayer): void {
  reload(player);
  showCover(player, true);
  play(player);
}

function reload(player: VideoPlayer): void {
  const { video, card } = player;
  const address = video.getAttribute('src') || card.dataset.src || '';
  stopWaiting(player);
  player.hasFailed = false;
  player.isLoading = true;
  player.sizeTries = 0;
  load(player, freshAddress(address));
}

function freshAddress(address: string): string {
  if (/^(blob|data):/.test(address)) return address;
  const bare = address.replace(/([?&])r=\d+&?/, '$1').replace(/[?&]$/, '');
  return withParameter(bare, 'r', Date.now());
}

function load({ video, position }: VideoPlayer, address: string): void {
  video.src = address;
  video.currentTime = position;
}

/** One silent try more, then the cover says so and the next tap tries again. */
export function onVideoError(player: VideoPlayer): void {
  const { video, card } = player;
  if (!video.getAttribute('src')) {
    takeSourceBack(player);
    return;
  }
  const isWanted = player.waiting > 0 || !video.paused;
  player.hasFailed = true;
  pauseVideo(video);
  if (player.hasRetried) {
    showCover(player, true, html`<b>视频加载失败</b>点此重试`);
    return;
  }
  player.hasRetried = true;
  setTimeout(() => {
    if (!card.isConnected || !player.hasFailed) return;
    // Nobody has asked for it yet: then it is only loaded.
    if (isWanted) retryVideo(player);
    else reload(player);
  }, 420);
}

/** Sheets and the like empty every player of the page, which is still there when they close. */
function takeSourceBack(player: VideoPlayer): void {
  const { card, video } = player;
  stopWaiting(player);
  if (!card.isConnected || !card.dataset.src) return;
  if (video.preload === 'auto') video.preload = 'metadata';
  load(player, card.dataset.src);
}

export function showCover(player: VideoPlayer, on: boolean, trouble?: Markup): void {
  const copy = player.card.querySelector('.qnl-video-cover-copy');
  if (trouble && copy) setMarkup(copy, trouble);
  else copy?.replaceChildren(...player.coverCopy);
  partOf(player, 'vcover')?.classList.toggle('hidden', !on);
}
