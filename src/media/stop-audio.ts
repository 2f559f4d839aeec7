import { G } from '../core/base/app';
import { attempt } from '../core/base/attempt';
import { AudioBus } from '../core/sound/audio-bus';
import { pauseMusic } from '../shell/phone/music';
import { stopCommunityAudio } from './post-audio';

/** Before a video sounds. The song of a post is let go of, so that no bar for it lies over the video. */
export function stopAllBackgroundAudio(): void {
  pauseMusic();
  stopCommunityAudio();
}

/** Pages and sheets come and go without a halt of the radio while its pane is open. */
export function stopAudioBus(): void {
  const isRadioOpen =
    attempt(() => G.SV?.isOpen?.()) && document.querySelector('.sv-layer.sv-listen.on');
  if (!isRadioOpen) AudioBus.stopAll();
}
