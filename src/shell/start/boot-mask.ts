import { tell } from '../../core/base/native';
import { byId } from '../../core/markup/dom';

/** The cover that stands over the frame from the first paint on, until there is a screen to show. */
let hiding = 0;

/** The style sheet lets it fade for so long (ms). */
const FADE = 190;

export function showBoot(text?: string): void {
  clearTimeout(hiding);
  const mask = byId('bootMask');
  if (!mask) return;
  const line = byId('bootText');
  if (line && text) line.textContent = text;
  mask.hidden = false;
  mask.style.opacity = '';
  mask.style.pointerEvents = '';
}

export function hideBoot(): void {
  const mask = byId('bootMask');
  if (!mask) return;
  mask.style.pointerEvents = 'none';
  mask.style.opacity = '0';
  clearTimeout(hiding);
  hiding = window.setTimeout(() => {
    mask.hidden = true;
    mask.style.opacity = '';
  }, FADE);
  tell('ready');
}
