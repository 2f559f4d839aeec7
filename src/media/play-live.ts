import { closest } from '../core/markup/dom';
import { mediaUrl } from '../core/markup/media-address';
import { toast } from '../shell/frame/toast';
import { pauseCommunityAudio } from './post-audio';
import { pauseAllVideos } from './videos';

/** Plays a motion photo once where it stands, in a post or in the composer. */
export function playLiveButton(button: HTMLElement | undefined): void {
  const host = closest(button ?? null, '.media-cell, .compose-cell');
  const address = button?.dataset.liveSrc;
  if (!host || !address) {
    toast('这段动态照片地址不完整');
    return;
  }
  // Also ends whatever other motion photo plays.
  pauseAllVideos();
  pauseCommunityAudio();

  const clip = document.createElement('video');
  clip.className = host.matches('.compose-cell') ? 'compose-live-video' : 'media-live-video';
  clip.src = mediaUrl(address);
  clip.preload = 'auto';
  clip.playsInline = true;
  clip.disablePictureInPicture = true;

  const end = (): void => {
    if (!clip.hasAttribute('src')) return;
    clip.pause();
    clip.muted = true;
    clip.removeAttribute('src');
    clip.load();
    // Another one may play there by now.
    if (clip.isConnected) host.classList.remove('live-playing');
    clip.remove();
  };
  const fail = (): void => {
    if (!clip.isConnected) return;
    // Menus empty every player of the page, which is no failure.
    const isEmptied = !clip.getAttribute('src');
    end();
    if (!isEmptied) toast('动态照片播放失败，请再点一次');
  };
  clip.addEventListener('ended', end);
  clip.addEventListener('error', fail);
  clip.addEventListener('click', (event) => {
    event.stopPropagation();
    end();
  });
  host.classList.add('live-playing');
  host.append(clip);
  clip.play().catch(fail);
}
