import { mustMusicWait } from '../../media/radio';
import { topLayer } from '../../shell/frame/layers';

/** Whatever covers the hut, or sounds itself, keeps the music from beginning. */
export function bgmBlocked(): boolean {
  const films = [...document.querySelectorAll('video')];
  const isCovered = topLayer() !== undefined || mustMusicWait();
  return isCovered || films.some((film) => !film.paused && !film.ended);
}
