import { API } from '../../core/api';
import { flag, parseJson, record } from '../../core/base/read';
import { moveKey, readKey, removeKey } from '../../core/base/storage';
import type { StoredKey } from '../../core/base/stored-keys';
import { Store } from '../../core/document/store';
import { toast } from '../../shell/frame/toast';
import { belongings } from '../../shell/state/belongings';
import type { Compose, PickedAudio, PickedVideo } from '../../shell/state/compose';
import { ui } from '../../shell/state/ui';
import { readCompose } from './field';
import { composeHasContent } from './record';
import { forgetGifs, readDraft, writeDraft } from './stored-draft';

/**
 * Unfinished posts wait in three places: in the composer, as the draft of their account, and one behind it.
 *
 *   composer   draft    behind
 *   雨声                         is being written
 *   雨声       雨声 *            the page is hidden, and may be ended: the phone keeps a copy unasked
 *              雨声              its member has saved it and left the composer
 *   潮声                雨声     a post that could not be published comes back
 *   雨声       雨声              潮声 is published now, and the composer is entered again
 *
 * Whoever empties the composer is rid of a copy (*) that they never asked for. A draft that they saved stays.
 */

function composeDraftKey(): StoredKey {
  return `qnl.compose.draft.${Store.get().me.uid || 'guest'}`;
}

/** There is room for no third. */
function nextKey(): StoredKey {
  return `${composeDraftKey()}.next`;
}

/** The draft is a copy of what stands in the composer. One that nobody has opened yet is none. */
let isUnasked = false;

/** Ends with the account: the next one must not send its files. */
let uploads = new AbortController();

belongings.push(() => {
  uploads.abort();
  uploads = new AbortController();
  isUnasked = false;
});

let saving = 0;

/** A film of the draft may still be on its way. Until it is there the post cannot go out. */
export function isSavingDraft(): boolean {
  return saving > 0;
}

/**
 * Keeps what stands in the composer because its member wishes so, and tells them what became of it. False when
 * there is no room for all of it.
 */
export async function saveComposeDraft(): Promise<boolean> {
  const key = composeDraftKey();
  const { compose } = ui;
  saving++;
  const video = await keepVideo(compose.video);
  const audio = await keepAudio(compose.audio);
  saving--;
  // More may have been written while they went up.
  if (ui.compose === compose) readCompose();
  // Also a film that was taken out meanwhile.
  const held = { video: compose.video && video, audio: compose.audio && audio };
  const kept = writeDraft(key, { ...compose, ...held }, { isUnasked: false });
  if (ui.compose === compose) {
    // What does not fit stays in the composer, and is still being written.
    if (kept !== 'nothing') isUnasked = kept === 'words';
    toast(kept === 'all' ? sayKept(held) : NO_ROOM[kept]);
  }
  return kept === 'all';
}

const NO_ROOM = {
  words: '草稿放不下这些图片，请减少图片或直接发布',
  nothing: '本地空间不足，草稿未保存',
} as const;

function sayKept({ video, audio }: Pick<Compose, 'video' | 'audio'>): string {
  const lost = (video?.url === '' && '视频') || (audio?.url === '' && '音频');
  return lost ? `${lost}草稿上传失败，已先保存文字和图片` : '草稿已保存';
}

/** The phone may end a page that nobody sees: what was being written is there at the next start. */
export function keepUnfinishedPost(): void {
  readCompose();
  if (composeHasContent(ui.compose)) {
    isUnasked = true;
    writeDraft(composeDraftKey(), ui.compose, { isUnasked });
  } else {
    forgetEmptied();
  }
}

/** The composer is empty: what its member never asked to keep does not come back. */
export function forgetEmptied(): void {
  if (isUnasked) clearComposeDraft();
}

export function clearComposeDraft(): void {
  isUnasked = false;
  if (readKey(nextKey()) === null) forgetGifs();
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
    writeDraft(nextKey(), post, { isUnasked: true });
  } else {
    moveKey(composeDraftKey(), nextKey());
    ui.compose = post;
  }
}

/**
 * Brings the draft into an empty composer, and says whether there was one. Whatever stands there already
 * was written later.
 */
export function restoreComposeDraft(): boolean {
  if (composeHasContent(ui.compose)) return false;
  if (readKey(composeDraftKey()) === null) moveKey(nextKey(), composeDraftKey());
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
  setTimeout(() => {
    // Whoever was quicker has published it meanwhile, and is told that instead.
    if (ui.compose === compose) toast(notice);
  }, 120);
  return true;
}

const LOST = { url: '' };

async function keepVideo(video: PickedVideo | null): Promise<PickedVideo | null> {
  if (!video?.file || !API.isRemote()) return video;
  toast('正在保存视频草稿…');
  const { url } = await API.uploadVideo(video.file, undefined, uploads.signal).catch(() => LOST);
  // Its length and size may have become known only now.
  const { name, duration, width = 0, height = 0 } = video;
  return { url, name, duration, width, height, fit: '', uploaded: true };
}

async function keepAudio(audio: PickedAudio | null): Promise<PickedAudio | null> {
  if (!audio?.file || !API.isRemote()) return audio;
  toast('正在保存音频草稿…');
  const { url } = await API.uploadAudio(audio.file, undefined, uploads.signal).catch(() => LOST);
  const { name, duration, title } = audio;
  return { url, name, duration, title, uploaded: true };
}
