import { G } from '../core/base/app';
import { attempt } from '../core/base/attempt';
import { isOtherAppHeard } from '../shell/phone/music';
import { postAudioPlaying } from './audio-state';

/** The radio of the season can be heard. */
export function listenAudioActive(): boolean {
  return attempt(() => G.SV?.listenPlaying?.()) ?? false;
}

/** The member has chosen what is heard: the radio, a song or another app. Music of pages and games waits. */
export function mustMusicWait(): boolean {
  return listenAudioActive() || postAudioPlaying() || isOtherAppHeard();
}

/** The radio's player; none before the first visit. */
export function radioAudio(): HTMLAudioElement | null {
  return attempt(() => window.QNL_SV?.audio?.()) ?? null;
}

/** Videos are silent beside the radio. Whether this one is now. */
export function muteVideoIfListening(video: HTMLVideoElement): boolean {
  const isSilent = listenAudioActive();
  setSound(video, !isSilent);
  video.closest('.qnl-video, .video-player')?.classList.toggle('is-listen-silent', isSilent);
  return isSilent;
}

/** Paused videos stay silent until they play. */
export function followRadio({ detail }: CustomEvent<{ playing: boolean }>): void {
  for (const video of document.querySelectorAll('video')) {
    if (detail.playing) setSound(video, false);
    else if (!video.paused) setSound(video, true);
  }
}

/** The volume too: some web views let a muted video be heard. */
function setSound(video: HTMLVideoElement, on: boolean): void {
  video.muted = !on;
  if (!on) video.volume = 0;
  else if (video.volume === 0) video.volume = 1;
}
