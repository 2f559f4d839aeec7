import { G } from '../../core/app';
import { attempt } from '../../core/attempt';

/** Whatever covers the hut, or sounds itself, keeps the music from beginning. */
export function bgmBlocked(): boolean {
  return Boolean(
    attempt(() => G.Games?.isOpen?.()) ||
      document.body.classList.contains('overlay-open') ||
      document.querySelector('.md-layer.on, #tvLayer.on, #gmLayer.on') ||
      [...document.querySelectorAll('video')].some((film) => !film.paused && !film.ended),
  );
}
