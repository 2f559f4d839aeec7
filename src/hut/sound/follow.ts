import { isInHut } from '../state/repaint';
import { isPlaying, startBgm, stopBgm } from './music';

/**
 * The hut's music gives way to films and the radio, and begins again when nothing else is heard. Some
 * phones refuse to begin a sound before they are touched: every touch is another chance.
 */
export function followMusic(left: AbortSignal): void {
  const film = (event: Event): void => {
    if (!(event.target instanceof HTMLVideoElement)) return;
    if (event.type === 'play') stopBgm();
    else startBgm();
  };
  const touch = (): void => {
    if (!isPlaying()) startBgm();
  };
  const sight = (): void => {
    if (document.hidden) stopBgm();
    else startBgm();
  };
  const radio = ({ detail }: CustomEvent<{ playing: boolean }>): void => {
    if (detail.playing) stopBgm();
    else startBgm();
  };
  document.addEventListener('qnl:listen-state', radio, { signal: left });
  const heard = [
    ['visibilitychange', sight],
    ['play', film],
    ['ended', film],
    ['pointerdown', touch],
  ] as const;
  for (const [name, listener] of heard) document.addEventListener(name, listener, true);
  left.addEventListener('abort', () => {
    for (const [name, listener] of heard) document.removeEventListener(name, listener, true);
    // From one pane to the next it plays on.
    if (!isInHut()) stopBgm();
  });
}

const AGAIN_AFTER = [500, 1500];

/** The member is back. The phone may give the sound free a moment later. */
export function resumeAudio(): void {
  const start = (): void => {
    if (isInHut() && !isPlaying()) startBgm();
  };
  start();
  for (const delay of AGAIN_AFTER) setTimeout(start, delay);
}
