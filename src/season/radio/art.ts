import hairpin from '../../assets/art/season/hairpin.svg?no-inline';
import night from '../../assets/art/season/night.svg';
import nightBlue from '../../assets/art/season/night-blue.svg';
import record from '../../assets/art/season/record.svg';
import { currentTheme } from '../../shell/state/theme';

/** By their addresses. The browser forgets pictures that nobody holds. */
const held = new Map<string, HTMLImageElement>();

/**
 * Reads the drawings that the sheet paints the radio with. A slow phone needs longer for them than for all
 * the words on that screen, and whoever opened it would wait.
 */
export function readArt(): void {
  for (const address of [currentTheme() === 'sonavel' ? night : nightBlue, record, hairpin]) {
    if (held.has(address)) continue;
    const picture = new Image();
    picture.src = address;
    held.set(address, picture);
  }
}
