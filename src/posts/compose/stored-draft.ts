import { flag, listOf, number, record, text, texts } from '../../core/base/read';
import { removeKey, writeKey, writeStored } from '../../core/base/storage';
import type { StoredKey } from '../../core/base/stored-keys';
import { readMedia } from '../../core/readers/read-post';
import { belongings } from '../../shell/state/belongings';
import {
  type Compose,
  emptyCompose,
  type PickedAudio,
  type PickedGif,
  type PickedMedia,
  type PickedVideo,
} from '../../shell/state/compose';
import { isStored, releaseAddress } from '../picked-files';
import { LONGEST_TITLE } from './add-audio';
import { addressOf, hasLiveMedia, isGif, MOST, VISIBILITIES } from './record';

/**
 * An unfinished post as the phone stores it. Pictures lie in it whole; films and songs are too large for
 * that, and only their addresses on the server do.
 */

const LONGEST = 4_500_000;
/** What everything else that is stored may still grow by. */
const ROOM = ' '.repeat(300_000);

/** GIFs of this run, by their addresses. They die with the page, and so does their place in a draft. */
const gifs = new Map<string, PickedGif>();

belongings.push(() => {
  gifs.forEach(releaseAddress);
  gifs.clear();
});

export function forgetGifs(): void {
  gifs.clear();
}

/** Leaves out the pictures when there is no room for them, and says what has been stored. */
export function writeDraft(
  key: StoredKey,
  compose: Compose,
  { isUnasked }: { isUnasked: boolean },
): 'all' | 'words' | 'nothing' {
  const { text, html = '', media, tags, anon, visibility, liveOn, video, audio } = compose;
  for (const entry of media.filter(isGif)) gifs.set(entry.url, entry);
  const draft = {
    text,
    html,
    media: media.slice(0, MOST).map(addressOf),
    tags: tags.slice(0, MOST),
    anon,
    visibility,
    liveOn,
    liveLost: hasLiveMedia(compose),
    ts: Date.now(),
    unasked: isUnasked,
    video: isStored(video?.url) ? video : null,
    audio: isStored(audio?.url) ? audio : null,
  };
  const whole = JSON.stringify(draft);
  if (whole.length <= LONGEST && writeKey(key, whole) && leavesRoom()) return 'all';
  const isPart = media.length > 0;
  // Its member wished for all of it.
  const unasked = isUnasked || isPart;
  if (!writeStored(key, { ...draft, media: [], unasked })) return 'nothing';
  return isPart ? 'words' : 'all';
}

/** Pictures of a draft must not keep the account itself from being stored. */
function leavesRoom(): boolean {
  const key = 'qnl.compose.draft.room';
  const fits = writeKey(key, ROOM);
  removeKey(key);
  return fits;
}

/** Whatever an unfinished post was stored as, as far as this run can still send it. */
export function readDraft(draft: Readonly<Record<string, unknown>>): Compose {
  const visibility = text(draft.visibility);
  return {
    ...emptyCompose(),
    text: allOf(draft.text),
    html: allOf(draft.html),
    media: listOf(draft.media, readEntry).slice(0, MOST),
    tags: texts(draft.tags).slice(0, MOST),
    anon: flag(draft.anon),
    visibility: VISIBILITIES.has(visibility) ? visibility : 'public',
    liveOn: draft.liveOn !== false,
    video: readVideo(record(draft.video)),
    audio: readAudio(record(draft.audio)),
  };
}

/** Unlike what others send, one's own story is read to its end. */
function allOf(words: unknown): string {
  return typeof words === 'string' ? words : '';
}

function readEntry(value: unknown): PickedMedia | null {
  const entry = readMedia(value);
  return typeof entry === 'string' && entry.startsWith('blob:') ? (gifs.get(entry) ?? null) : entry;
}

function readVideo({
  url,
  name,
  duration,
  width,
  height,
}: Record<string, unknown>): PickedVideo | null {
  if (!isStored(url)) return null;
  return {
    url,
    name: text(name) || '已保存的视频',
    duration: number(duration),
    width: number(width),
    height: number(height),
    fit: '',
    uploaded: true,
  };
}

function readAudio({ url, name, title, duration }: Record<string, unknown>): PickedAudio | null {
  if (!isStored(url)) return null;
  return {
    url,
    name: text(name) || '已保存的音频',
    title: text(title).slice(0, LONGEST_TITLE),
    duration: number(duration),
    uploaded: true,
  };
}
