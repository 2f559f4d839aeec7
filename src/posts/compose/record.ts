import type { LiveEntry } from '../../core/records';
import type { Compose, PickedGif, PickedLive, PickedMedia } from '../../shell/state/compose';

/** A post carries so many pictures, and as many topics. */
export const MOST = 3;

export const VISIBILITIES: ReadonlySet<string> = new Set(['public', 'followers', 'friends']);

export function isGif(entry: PickedMedia): entry is PickedGif {
  return typeof entry === 'object' && '__gifFile' in entry;
}

export function isLive(entry: PickedMedia): entry is PickedLive {
  return typeof entry === 'object' && '__liveFile' in entry;
}

/** Whether there is anything that a member would be sorry to lose. */
export function composeHasContent({
  text,
  media,
  video,
  audio,
  tags,
}: Pick<Compose, 'text' | 'media' | 'tags'> & { video?: unknown; audio?: unknown }): boolean {
  return Boolean(text.trim() || media.length || video || audio || tags.length);
}

/** Whether nothing has been written or chosen since. */
export function isUnchanged(compose: Compose, before: Readonly<Compose>): boolean {
  const fields = Object.keys(compose) as (keyof Compose)[];
  // The field writes the same words in a way of its own.
  return fields.every((name) => name === 'html' || compose[name] === before[name]);
}

/** Whether a motion photo goes out with its clip. */
export function hasLiveMedia({ media, liveOn }: Compose): boolean {
  return liveOn && media.some(isLive);
}

/** The motion photos as the card of a post plays them, from this phone's own files. */
export function liveFromCompose({ media, liveOn }: Compose): LiveEntry[] {
  if (!liveOn) return [];
  return media.filter(isLive).map(({ still, url, duration, width, height }) => ({
    image: still,
    video: url,
    duration,
    width,
    height,
  }));
}

/** The address under which an entry can be shown. */
export function addressOf(entry: PickedMedia): PickedMedia | string {
  if (isGif(entry)) return entry.url;
  return isLive(entry) ? entry.still : entry;
}

/** A text as posts keep it: lines without empty ones between them, and nothing that is not seen. */
export function cleanPostText(text: string | null | undefined): string {
  return (text ?? '')
    .replaceAll('\u200B', '')
    .replace(/\r\n?/g, '\n')
    .replaceAll('\u00A0', ' ')
    .replace(/\n[ \t]+/g, '\n')
    .replace(/\n{2,}/g, '\n')
    .trim();
}
