import { G } from '../core/base/app';
import { attempt } from '../core/base/attempt';
import { tell } from '../core/base/native';
import { pauseMusic, resumeMusic } from '../shell/phone/music';
import { isSounding, postAudio } from './audio-state';
import {
  bgPlayEnabled,
  endGivingWay,
  giveWay,
  handoffAudioToNative,
  playAgain,
  resumeFromNative,
  setNativeBgPlay,
} from './hand-off';
import { pauseCommunityAudio } from './post-audio';
import { radioAudio } from './radio';
import { pauseAllVideos } from './videos';

/** Played when the app left the screen, and the shell could not take it over. */
let bgPlaySnapshot: HTMLAudioElement[] = [];

/** The song of a post and the radio, as far as they play. */
function soundingPlayers(): HTMLAudioElement[] {
  return [postAudio.audioEl, radioAudio()].flatMap((player) =>
    player && isSounding(player) ? [player] : [],
  );
}

export function anyMediaPlaying(): boolean {
  return soundingPlayers().length > 0 || [...document.querySelectorAll('video')].some(isSounding);
}

function refreshBgPlay(): void {
  const isPlaying = anyMediaPlaying();
  if (!isPlaying || bgPlayEnabled()) setNativeBgPlay(isPlaying);
}

/** While a post is on its way, the phone lets the page live on. */
export function setNativeUploadActive(on: boolean): void {
  tell('setUploadActive', on);
}

/** The app leaves the screen: music of the moment ends, what one listens to may go on. */
export function onAppPause(): void {
  pauseMusic();
  bgPlaySnapshot = [];
  pauseAllVideos();
  if (!bgPlayEnabled()) {
    pauseCommunityAudio();
    setNativeBgPlay(false);
  } else if (!handoffAudioToNative()) {
    bgPlaySnapshot = soundingPlayers();
    setNativeBgPlay(bgPlaySnapshot.length > 0);
  }
}

export function onAppResume(): void {
  endGivingWay();
  resumeMusic();

  const isBack = resumeFromNative();
  if (!isBack) attempt(() => G.SV?.resume?.());
  if (!bgPlayEnabled()) setNativeBgPlay(false);
  else if (!isBack) {
    for (const player of bgPlaySnapshot) {
      if (player.paused && !player.ended) playAgain(player);
    }
  }
  bgPlaySnapshot = [];
}

/** Another app wants to be heard. */
export function onAudioFocusLoss(): void {
  giveWay();
  for (const player of soundingPlayers()) player.pause();
  pauseAllVideos();
  postAudio.audioWantPlay = false;
  setNativeBgPlay(false);
}

/** Browsers have no such hooks. In the shell both may come, in either order. */
export function onVisibilityChange(): void {
  if (!document.hidden) {
    endGivingWay();
    resumeFromNative();
    if (!bgPlayEnabled()) setNativeBgPlay(false);
    return;
  }
  pauseAllVideos();
  if (bgPlayEnabled()) {
    handoffAudioToNative();
    refreshBgPlay();
  } else {
    pauseCommunityAudio();
    setNativeBgPlay(false);
  }
}
