const CLIPS = '.media-live-video, .compose-live-video';

/** Ends every motion photo that plays in its place on the page, but for the given one. */
export function stopInlineLive(except?: HTMLVideoElement): void {
  for (const clip of document.querySelectorAll<HTMLVideoElement>(CLIPS)) {
    if (clip === except) continue;
    clip.pause();
    clip.muted = true;
    clip.parentElement?.classList.remove('live-playing');
    clip.remove();
  }
}
