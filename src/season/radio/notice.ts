import { tell } from '../../core/base/native';
import { postAudioPlaying } from '../../media/audio-state';
import { current } from './state';

/** Once the member has listened in the background, the phone's own notice says what plays. */
let isRaised = false;

export function raiseNotice(): void {
  isRaised = true;
  tell('audioNotify', `一起听 · ${current()?.title || '全服音频'}`);
}

/** Another song has begun. */
export function renewNotice(): void {
  if (isRaised) raiseNotice();
}

export function clearNotice(): void {
  isRaised = false;
  // The song of a post has a notice of its own.
  if (!postAudioPlaying()) tell('audioNotifyStop');
}
