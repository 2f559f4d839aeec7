import { showWhatWaited } from './catch-up';
import { keepTapsInside } from './player-card';
import { muteVideoIfListening } from './radio';
import { stopAllBackgroundAudio } from './stop-audio';
import { bindProgress, bindTaps, setPlaying, sync } from './video-controls';
import { askFirstFrame, captureFrame, startLiveFrames, stopLiveFrames } from './video-frames';
import { onMoreData, onVideoError, showCover } from './video-playback';
import { createPlayer, partOf, setBuffer, type VideoPlayer } from './video-player';
import { watchSight } from './video-sight';
import { ensureMeta } from './video-size';

/** Binds the video cards that are new on the page. */
export function bindVideoPlayers(within: ParentNode = document): void {
  for (const card of within.querySelectorAll<HTMLElement>('.qnl-video:not([data-v-bound])')) {
    card.dataset.vBound = '1';
    keepTapsInside(card);
    const video = card.querySelector('video');
    if (video) bindPlayer(createPlayer(card, video));
  }
}

function bindPlayer(player: VideoPlayer): void {
  const { video } = player;
  video.volume = 1;
  muteVideoIfListening(video);
  video.controls = false;
  video.disablePictureInPicture = true;
  video.setAttribute('controlslist', 'nodownload noplaybackrate');
  listen(player);
  bindTaps(player);
  bindProgress(player);
  watchSight(player);
  sync(player);
}

function listen(player: VideoPlayer): void {
  const { video } = player;
  const on = (events: string, run: () => void): void => {
    for (const event of events.split(' ')) video.addEventListener(event, run);
  };
  on('play', () => {
    stopAllBackgroundAudio();
    setBuffer(player, true);
  });
  on('playing', () => onVideoPlaying(player));
  on('waiting stalled', () => setBuffer(player, true));
  on('canplay', () => {
    setBuffer(player, false);
    onMoreData(player, true);
  });
  on('progress suspend', () => onMoreData(player, false));
  on('pause', () => onVideoPaused(player));
  // Whoever empties a playing video ends it without a pause.
  on('emptied', () => showStill(player));
  on('ended', () => {
    onVideoPaused(player);
    partOf(player, 'vreplay')?.classList.add('show');
    sync(player);
  });
  on('loadedmetadata', () => {
    player.crop = null;
    sync(player);
    askFirstFrame(player);
    ensureMeta(player);
  });
  on('loadeddata', () => {
    player.crop = null;
    setTimeout(captureFrame, 120, player, false);
  });
  on('seeked', () => {
    if (video.paused) setTimeout(captureFrame, 60, player, true);
  });
  on('timeupdate', () => sync(player));
  on('error', () => onVideoError(player));
}

/** Cover and picture change places with the first moving frame, so neither shows the other's fade. */
function onVideoPlaying(player: VideoPlayer): void {
  player.hasFailed = false;
  showCover(player, false);
  partOf(player, 'vreplay')?.classList.remove('show');
  muteVideoIfListening(player.video);
  player.card.dataset.started = '1';
  setBuffer(player, false);
  startLiveFrames(player);
  setPlaying(player, true);
}

function onVideoPaused(player: VideoPlayer): void {
  player.video.muted = true;
  setBuffer(player, false);
  showStill(player);
  showWhatWaited();
}

function showStill(player: VideoPlayer): void {
  stopLiveFrames(player);
  captureFrame(player, true);
  setPlaying(player, false);
}
