import { isListening } from '../../media/radio';
import { anyLayerOpen } from '../../shell/layers';
import { overlayOpen } from '../../shell/overlay';

/** Whatever covers the hut, or sounds itself, keeps the music from beginning. */
export function bgmBlocked(): boolean {
  const films = [...document.querySelectorAll('video')];
  const isCovered = anyLayerOpen() || overlayOpen() || isListening();
  return isCovered || films.some((film) => !film.paused && !film.ended);
}
