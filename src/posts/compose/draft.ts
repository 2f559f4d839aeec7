import { API } from '../../core/api';
import { flag, listOf, number, parseJson, record, text, texts } from '../../core/read';
import { readMedia } from '../../core/read-post';
import { readKey, removeKey, writeKey, writeStored } from '../../core/storage';
import { Store } from '../../core/store';
import type { StoredKey } from '../../core/stored-keys';
import {
  type Compose,
  emptyCompose,
  type PickedAudio,
  type PickedGif,
  type PickedMedia,
  type PickedVideo,
} from '../../shell/compose';
import { belongings } from '../../shell/leave-account';
import { toast } from '../../shell/toast';
import { ui } from '../../shell/ui';
import { isStored, releaseAddress } from '../picked-files';
import { LONGEST_TITLE } from './add-audio';
import { readCompose } from './field';
import { addressOf, composeHasContent, hasLiveMedia, isGif, MOST, VISIBILITIES } from './record';

/**
 * One unfinished post an account, which waits on the phone for another day. Pictures lie in it whole;
 * films and songs are too large for that and go to the server first.
 */
const KEY = 'qnl.compose.draft';
const LONGEST = 4_500_000;
/** What everything else that is stored may still grow by. */
const ROOM = ' '.repeat(300_000);

function composeDraftKey(): StoredKey {
  return `${KEY}.${Store.get().me.uid || 'guest'}`;
}

/** A second one comes when the first is done with. There is room for no third. */
function nextKey(): StoredKey {
  return `${composeDraftKey()}.next`;
}

/** The phone has kept it by itself, and not because its member wished so. */
let isUnasked = false;

/** GIFs of this run, by their addresses. They die with the page, and so does their place in a draft. */
const gifs = new Map<string, PickedGif>();

/** Ends with the account: the next one must not send its files. */
let uploads = new AbortController();

belongings.push(() => {
  uploads.abort();
  uploads = new AbortController();
  gifs.forEach(releaseAddress);
  gifs.clear();
  isUnasked = false;
});

let saving = 0;

/** A film of the draft may still be on its way. Until it is there the post cannot go out. */
export function isSavingDraft(): boolean {
  return saving > 0;
}

/** Keeps what stands in the composer because its member wishes so. False when there is no room for it. */
export async function saveComposeDraft(): Promise<boolean> {
  const key = composeDraftKey();
  const { compose } = ui;
  saving++;
  const video = await keepVideo(compose.video);
  const audio = await keepAudio(compose.audio);
  saving--;
  // More may have been written while they went up.
  if (ui.compose === compose) readCompose();
  isUnasked = false;
  const isKept = write(key, { ...compose, video, audio });
  if (!isKept) toast('本地空间不足，草稿未保存');
  return isKept;
}

/** The phone may end a page that nobody sees: what was being written is there at the next start. */
export function keepUnfinishedPost(): void {
  readCompose();
  if (composeHasContent(ui.compose)) {
    isUnasked = true;
    write(composeDraftKey(), ui.compose);
  } else {
    forgetEmptied();
  }
}

/** What its member has emptied does not come back. A draft that they saved stays. */
export function forgetEmptied(): void {
  if (isUnasked) clearComposeDraft();
}

export function clearComposeDraft(): void {
  isUnasked = false;
  if (readKey(nextKey()) === null) gifs.clear();
  removeKey(composeDraftKey());
}

/** Whether a post that is taken back leaves all others where they are. */
export function hasRoom(): boolean {
  return readKey(nextKey()) === null;
}

/** Takes back what could not be published: into the composer when that is empty, else for the time after. */
export function takeBack(post: Compose): void {
  // Nothing is not worth the place of a draft.
  if (!composeHasContent(post)) return;
  if (composeHasContent(ui.compose)) {
    write(nextKey(), post);
  } else {
    move(composeDraftKey(), nextKey());
    ui.compose = post;
  }
}

function move(from: StoredKey, to: StoredKey): void {
  const draft = readKey(from);
  if (draft === null) return;
  // First, for there may be no room for both.
  removeKey(from);
  writeKey(to, draft);
}

/**
 * Brings the draft into an empty composer, and says whether there was one. Whatever stands there already
 * was written later.
 */
export function restoreComposeDraft(): boolean {
  if (composeHasContent(ui.compose)) return false;
  if (readKey(composeDraftKey()) === null) move(nextKey(), composeDraftKey());
  const stored = readKey(composeDraftKey());
  if (!stored) return false;
  const draft = record(parseJson(stored));
  const compose = readDraft(draft);
  if (!composeHasContent(compose)) {
    clearComposeDraft();
    return false;
  }
  ui.compose = compose;
  isUnasked = flag(draft.unasked);
  const notice = flag(draft.liveLost)
    ? '已恢复上次草稿，动态照片只保留静态首帧'
    : '已恢复上次未发布的草稿';
  setTimeout(toast, 120, notice);
  return true;
}

function write(key: StoredKey, compose: Compose): boolean {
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
  if (whole.length <= LONGEST && writeKey(key, whole) && leavesRoom()) return true;
  return writeStored(key, { ...draft, media: [] });
}

/** Pictures of a draft must not keep the account itself from being stored. */
function leavesRoom(): boolean {
  const key = `${KEY}.room` as const;
  const fits = writeKey(key, ROOM);
  removeKey(key);
  return fits;
}

async function keepVideo(video: PickedVideo | null): Promise<PickedVideo | null> {
  if (!video?.file || !API.isRemote()) return video;
  const { file, name, duration, width = 0, height = 0 } = video;
  toast('正在保存视频草稿…');
  const { signal } = uploads;
  const { url } = await API.uploadVideo(file, undefined, signal).catch(() => ({ url: '' }));
  if (!url && !signal.aborted) toast('视频草稿上传失败，已先保存文字和图片');
  return { url, name, duration, width, height, fit: '', uploaded: true };
}

async function keepAudio(audio: PickedAudio | null): Promise<PickedAudio | null> {
  if (!audio?.file || !API.isRemote()) return audio;
  const { file, name, duration, title } = audio;
  toast('正在保存音频草稿…');
  const { signal } = uploads;
  const { url } = await API.uploadAudio(file, undefined, signal).catch(() => ({ url: '' }));
  if (!url && !signal.aborted) toast('音频草稿上传失败，已先保存文字和图片');
  return { url, name, duration, title, uploaded: true };
}

/** Whatever an unfinished post was stored as, as far as this run can still send it. */
export function readDraft(draft: Readonly<Record<string, unknown>>): Compose {
  const visibility = text(draft.visibility);
  return {
    ...emptyCompose(),
    text: text(draft.text),
    html: text(draft.html),
    media: listOf(draft.media, readEntry).slice(0, MOST),
    tags: texts(draft.tags).slice(0, MOST),
    anon: flag(draft.anon),
    visibility: VISIBILITIES.has(visibility) ? visibility : 'public',
    liveOn: draft.liveOn !== false,
    video: readVideo(record(draft.video)),
    audio: readAudio(record(draft.audio)),
  };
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
