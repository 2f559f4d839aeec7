/** A picture behind a frame that it always covers. Sizes are pixels of the screen. */
export interface Crop {
  frame: Size;
  /** The size of the picture as it is stored. */
  picture: Size;
  /** Percent of the size at which it just covers the frame. */
  zoom: number;
  /** How far it was dragged from the middle. */
  pan: Point;
}

export interface Size {
  width: number;
  height: number;
}

export interface Point {
  x: number;
  y: number;
}

export const LEAST_ZOOM = 100;
export const MOST_ZOOM = 240;

export function cropOf(frame: Size, picture: Size): Crop {
  return { frame, picture, zoom: LEAST_ZOOM, pan: { x: 0, y: 0 } };
}

function scaleOf({ frame, picture, zoom }: Crop): number {
  const covering = Math.max(frame.width / picture.width, frame.height / picture.height);
  return (covering * zoom) / 100;
}

/** Moved or zoomed. What would pull an edge into the frame is lost, so the next drag answers at once. */
export function settled(crop: Crop, change: Partial<Pick<Crop, 'zoom' | 'pan' | 'frame'>>): Crop {
  const next = { ...crop, ...change };
  const { frame, picture, pan } = next;
  const scale = scaleOf(next);
  return {
    ...next,
    pan: {
      x: within(pan.x, picture.width * scale - frame.width),
      y: within(pan.y, picture.height * scale - frame.height),
    },
  };
}

/** Half of what hangs over may go to either side. */
function within(pan: number, overhang: number): number {
  const most = Math.max(0, overhang / 2);
  return Math.min(most, Math.max(-most, pan));
}

/** Where the picture lies, seen from the frame's upper left corner. */
export function placeOf(crop: Crop): Size & { left: number; top: number } {
  const { frame, picture, pan } = crop;
  const scale = scaleOf(crop);
  const width = picture.width * scale;
  const height = picture.height * scale;
  return {
    width,
    height,
    left: (frame.width - width) / 2 + pan.x,
    top: (frame.height - height) / 2 + pan.y,
  };
}

/** The part of the stored picture that the frame shows. */
export function cutOf(crop: Crop): Size & Point {
  const { frame, picture } = crop;
  const scale = scaleOf(crop);
  const { left, top } = placeOf(crop);
  const width = Math.min(picture.width, frame.width / scale);
  const height = Math.min(picture.height, frame.height / scale);
  return {
    width,
    height,
    x: Math.min(picture.width - width, Math.max(0, -left / scale)),
    y: Math.min(picture.height - height, Math.max(0, -top / scale)),
  };
}
