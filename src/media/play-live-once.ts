import { setMarkup } from '../core/markup/dom';
import { html } from '../core/markup/html';
import { toast } from '../shell/frame/toast';
import { pauseCommunityAudio } from './post-audio';
import { muteVideoIfListening } from './radio';
import { pauseAllVideos } from './videos';

/** Plays the motion photo of the viewer once in place of its still. */
export function playLiveOnce(layer: HTMLElement, button: HTMLButtonElement): void {
  const clip = layer.querySelector('video');
  const still = layer.querySelector('img');
  if (!clip || !still) return;
  pauseAllVideos();
  pauseCommunityAudio();

  const showClip = (on: boolean): void => {
    button.disabled = on;
    setMarkup(button, html`${on ? '播放中…' : '重播动态'}`);
    clip.hidden = !on;
    still.hidden = on;
  };
  const reset = (): void => showClip(false);
  clip.onended = reset;
  const fail = (words: string): void => {
    // Closing the viewer empties the clip, which is no failure.
    if (clip.hidden || !clip.hasAttribute('src')) return;
    reset();
    toast(words);
  };
  clip.onerror = () => fail('这段动态画面无法播放');
  showClip(true);
  clip.currentTime = 0;
  muteVideoIfListening(clip);
  clip.play().catch(() => fail('动态照片播放失败，请再点一次'));
}
