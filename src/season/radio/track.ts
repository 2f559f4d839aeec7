import { isRecord, listOf, number, text } from '../../core/base/read';
import { cut } from '../../core/base/text';
import { nameOf } from '../../core/readers/read-fields';
import { apiUrl } from '../media-address';

export interface Track {
  id: string;
  title: string;
  /** Who sings it, or has put it in. */
  by: string;
  uid: string;
  url: string;
  /** Seconds; 0 when nobody knows. */
  duration: number;
}

/** What every phone has, so that the radio is never silent. */
export const DEFAULT_QUEUE: readonly Track[] = [
  packaged('local-1', '澄音电台 · 夜航', 'bgm-listen-a.wav'),
  packaged('local-2', '澄音电台 · 晨光', 'bgm-listen-b.wav'),
];

function packaged(id: string, title: string, url: string): Track {
  return { id, title, url, by: '檀芷歌', uid: '', duration: 34 };
}

/** The official songs come with the app. For them the server only says how far they are. */
const FILES: Readonly<Record<string, string>> = {
  'local-1': 'bgm-listen-a.wav',
  'classic-1': 'bgm-listen-a.wav',
  'classic-2': 'bgm-listen-a.wav',
  'local-2': 'bgm-listen-b.wav',
};
const SONG_OF_THE_HOUR = /^sv-v2-(morning|noon|afternoon|dusk|night)$/;

export const FALLBACK = 'bgm-listen-a.wav';

export function trackUrl(track: Track | null | undefined): string {
  if (!track) return '';
  const [, hour] = SONG_OF_THE_HOUR.exec(track.id) ?? [];
  if (hour) return `sv-bgm-v2-${hour}.mp3`;
  return Object.hasOwn(FILES, track.id) ? (FILES[track.id] ?? '') : apiUrl(track.url);
}

/** Stands in for a song that does not load. */
export function withFallback(track: Track): Track {
  return { ...track, id: 'local-1', url: FALLBACK, duration: 34 };
}

const RETIRED = /thanks-bgm|classic-1|classic-2/i;

/** Addresses of the phone's own files; they end with the page. */
export const picked: Set<string> = new Set();

/** Some phones have stored songs that the app no longer brings, or that only a former page could play. */
export function withoutRetired(queue: readonly Track[]): Track[] {
  const playable = queue.filter(({ url }) => !url.startsWith('blob:') || picked.has(url));
  return playable.map((track, i) => {
    const now = DEFAULT_QUEUE[i % DEFAULT_QUEUE.length];
    if (!now || !RETIRED.test(track.url + track.id)) return track;
    const { id, url, title, duration } = now;
    return { ...track, id, url, title, duration };
  });
}

const LONGEST_NAME = 100;

export function readQueue(value: unknown): Track[] {
  return listOf(value, (entry) =>
    isRecord(entry)
      ? {
          id: text(entry.id),
          title: cut(text(entry.title), LONGEST_NAME),
          by: nameOf(entry.by),
          uid: text(entry.uid),
          url: text(entry.url),
          duration: Math.max(0, number(entry.duration)),
        }
      : null,
  );
}
