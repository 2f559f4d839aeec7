const LARGEST = 4;
const DOUBLE_TAP = 320;
const WHEEL_STEP = 0.25;

/** Pinch, drag, double tap and wheel on what the viewer shows. */
export function bindZoom(stage: HTMLElement): void {
  let scale = 1;
  let x = 0;
  let y = 0;
  /** Where one finger took hold of the picture. */
  let held: { x: number; y: number } | null = null;
  let pinch: { scale: number; distance: number } | null = null;
  /** This touch has moved, so it is no tap. */
  let isGesture = false;
  let tappedAt = 0;

  /** The picture never leaves the middle of the screen: once out of sight, nobody could bring it back. */
  const within = (size: number, offset: number): number => {
    const most = (size * scale) / 2;
    return Math.min(most, Math.max(-most, offset));
  };
  const isLong = (): boolean => stage.classList.contains('is-long');
  const zoomTo = (wanted: number): void => {
    scale = Math.min(LARGEST, Math.max(1, wanted));
    if (scale <= 1.01) {
      scale = 1;
      x = 0;
      y = 0;
    }
    // A long picture scrolls on beneath a frame that stays as it is, with the same line in its middle.
    const middle = stage.scrollTop + stage.offsetHeight / 2;
    stage.style.setProperty('--scale', String(scale));
    stage.scrollTop = middle - stage.offsetHeight / 2;
    show();
  };
  const show = (): void => {
    x = within(stage.offsetWidth, x);
    y = isLong() ? 0 : within(stage.offsetHeight, y);
    stage.style.transform = `translate(${x}px, ${y}px) scale(${scale})`;
  };

  stage.addEventListener(
    'touchstart',
    (event) => {
      const [first, second] = event.touches;
      if (!first) return;
      if (second) {
        event.preventDefault();
        pinch = { scale, distance: distanceOf(first, second) };
        held = null;
        isGesture = true;
      } else if (scale > 1) {
        held = { x: first.clientX - x, y: first.clientY - y };
      }
    },
    { passive: false },
  );
  stage.addEventListener(
    'touchmove',
    (event) => {
      const [first, second] = event.touches;
      isGesture = true;
      if (first && second && pinch) {
        zoomTo((pinch.scale * distanceOf(first, second)) / pinch.distance);
      } else if (first && held && scale > 1) {
        x = first.clientX - held.x;
        y = first.clientY - held.y;
        show();
        if (isLong()) return;
      } else return;
      event.preventDefault();
    },
    { passive: false },
  );
  stage.addEventListener('touchend', (event) => {
    if (event.touches.length) return;
    if (!isGesture) {
      const isSecond = event.timeStamp - tappedAt < DOUBLE_TAP;
      tappedAt = isSecond ? 0 : event.timeStamp;
      if (isSecond) {
        // Else the browser's own double click would undo it.
        event.preventDefault();
        toggle();
      }
    }
    held = null;
    pinch = null;
    isGesture = false;
  });
  const toggle = (): void => zoomTo(scale > 1 ? 1 : 2);
  stage.addEventListener('dblclick', ({ timeStamp }) => {
    // The browser's own follows touches, too, of which the first may have opened the viewer.
    if (timeStamp - tappedAt >= DOUBLE_TAP) toggle();
  });
  stage.addEventListener(
    'wheel',
    (event) => {
      event.preventDefault();
      zoomTo(scale + (event.deltaY < 0 ? WHEEL_STEP : -WHEEL_STEP));
    },
    { passive: false },
  );
}

function distanceOf(one: Touch, other: Touch): number {
  return Math.max(1, Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY));
}
