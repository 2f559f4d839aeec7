import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { API } from '../../core/api';
import { blankPost } from '../../core/base/blank';
import { emptySeed } from '../../core/document/seed';
import { Store } from '../../core/document/store';
import { type Compose, emptyCompose, type PickedGif } from '../../shell/state/compose';
import { ui } from '../../shell/state/ui';
import {
  clearComposeDraft,
  forgetEmptied,
  keepUnfinishedPost,
  restoreComposeDraft,
  saveComposeDraft,
  takeBack,
} from './draft';
import { cancelPost, keepUnsent, retryPost } from './give-up';
import { leaveComposer } from './leave';

const said: string[] = [];
vi.mock('../../shell/frame/toast', () => ({ toast: (words: string) => said.push(words) }));

// Whoever is asked agrees.
vi.mock('../../shell/frame/dialog', () => ({
  openDialog: ({ onOk }: { onOk(): void }) => onOk(),
}));

const KEY = 'qnl.compose.draft.u7';
const stored = new Map<string, string>();
let room = 0;

beforeEach(() => {
  vi.useFakeTimers();
  room = 5_000_000;
  vi.stubGlobal('document', { getElementById: () => null });
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    removeItem: (key: string) => stored.delete(key),
    setItem(key: string, value: string) {
      const others = [...stored].reduce(
        (sum, [one, text]) => sum + (one === key ? 0 : text.length),
        0,
      );
      if (others + value.length > room) throw new Error('QuotaExceededError');
      stored.set(key, value);
    },
  });
  Store.data = emptySeed();
  Store.get().me.uid = 'u7';
});
afterEach(() => {
  vi.runAllTimers();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  stored.clear();
  said.length = 0;
});

function write(post: Partial<Compose>): void {
  ui.compose = { ...emptyCompose(), ...post };
}

/** What the next entry into the composer shows. */
function reopen(): Compose {
  ui.compose = emptyCompose();
  restoreComposeDraft();
  vi.runAllTimers();
  return ui.compose;
}

test('a saved draft comes back as far as it can', async () => {
  const gif = { __gifFile: new File([], 'a.gif'), url: 'blob:1', gif: true, name: '' } as PickedGif;
  const live = { __liveFile: new Blob(), url: 'blob:2', still: 'data:image/jpeg,1' };
  const sizes = { duration: 3, width: 4, height: 5, name: '' };
  const song = { url: 'blob:3', duration: 9, name: '', title: '潮信' };
  write({
    text: '潮',
    html: '<b>潮</b>',
    media: [gif, { ...live, ...sizes }],
    tags: ['绘画'],
    audio: song,
  });
  expect(await saveComposeDraft()).toBe(true);
  // A song that never reached the server is nothing to anybody else.
  expect(reopen()).toEqual({
    ...emptyCompose(),
    text: '潮',
    html: '<b>潮</b>',
    media: [gif, live.still],
    tags: ['绘画'],
  });
  expect(said).toEqual(['草稿已保存', '已恢复上次草稿，动态照片只保留静态首帧']);

  // After a restart nothing stands behind the address of the GIF any more.
  const text = stored.get(KEY) ?? '';
  clearComposeDraft();
  stored.set(KEY, text);
  expect(reopen().media).toEqual([live.still]);
  stored.set(KEY, '{"text":" ","media":["blob:1"],"visibility":5}');
  expect(reopen()).toEqual(emptyCompose());
  expect(stored.has(KEY)).toBe(false);
});

test('a long story that waits for its next evening is read to its end', async () => {
  const text = '潮'.repeat(30_000);
  write({ text, html: `${text}<b>完</b>` });
  await saveComposeDraft();
  expect(reopen()).toMatchObject({ text, html: `${text}<b>完</b>` });
});

test('what is written later is never replaced by what was written before', async () => {
  write({ text: '旧' });
  await saveComposeDraft();
  ui.compose.text = '旧，然后是新的';
  restoreComposeDraft();
  expect(ui.compose.text).toBe('旧，然后是新的');

  // The phone ends the page while nobody looks.
  keepUnfinishedPost();
  expect(reopen().text).toBe('旧，然后是新的');
  // Emptied by its member, it stays away; a draft that they saved themselves stays.
  ui.compose.text = '';
  forgetEmptied();
  expect(reopen().text).toBe('');
  write({ text: '存' });
  await saveComposeDraft();
  forgetEmptied();
  expect(reopen().text).toBe('存');
});

test('of two unfinished posts each gets its turn', async () => {
  const failed = { ...emptyCompose(), text: '没发出去的' };
  // A draft waits already, and the composer is empty.
  write({ text: '存' });
  await saveComposeDraft();
  write({});
  takeBack(failed);
  keepUnfinishedPost();
  expect(reopen().text).toBe('没发出去的');
  clearComposeDraft();
  expect(reopen().text).toBe('存');
  // Another one is being written.
  takeBack(failed);
  keepUnfinishedPost();
  clearComposeDraft();
  expect(reopen().text).toBe('没发出去的');
  // Its member never asked to keep it.
  ui.compose.text = '';
  forgetEmptied();
  expect(reopen().text).toBe('');
});

test('a dead post without words takes no place of the two that wait', async () => {
  write({ text: '存' });
  await saveComposeDraft();
  ui.compose = { ...emptyCompose(), text: '正在写的' };
  takeBack({ ...emptyCompose(), text: '没发出去的' });
  write({});
  Store.get().posts = [{ ...blankPost(), id: 'p_1', pending: true, sendError: '上传中断' }];
  cancelPost('p_1');
  expect(reopen().text).toBe('存');
  clearComposeDraft();
  expect(reopen().text).toBe('没发出去的');
});

test('a full phone keeps the words first, and room for the account', async () => {
  const picture = `data:image/jpeg,${'x'.repeat(2_000_000)}`;
  const tooLarge = '草稿放不下这些图片，请减少图片或直接发布';
  const rows: [room: number, pictures: number, kept: number | null, said: string][] = [
    [5_000_000, 2, 2, '草稿已保存'],
    // All of them fit, but then nothing else could grow.
    [4_100_000, 2, 0, tooLarge],
    [9_000_000, 3, 0, tooLarge],
    [200_000, 0, 0, '草稿已保存'],
    [10, 1, null, '本地空间不足，草稿未保存'],
  ];
  for (const [free, pictures, kept, words] of rows) {
    stored.clear();
    room = free;
    write({ text: '字', media: Array(pictures).fill(picture) });
    // The composer is emptied only when nothing is missing.
    expect(await saveComposeDraft(), String(free)).toBe(kept === pictures);
    expect(said.at(-1)).toBe(words);
    if (kept !== null) expect(reopen()).toMatchObject({ text: '字', media: { length: kept } });
  }
});

test('a post that is emptied because its pictures do not fit stays away, also after a restart', async () => {
  for (const isStartedAnew of [false, true]) {
    write({ text: '字', media: Array(3).fill(`data:image/jpeg,${'x'.repeat(2_000_000)}`) });
    expect(await saveComposeDraft()).toBe(false);
    if (isStartedAnew) expect(reopen().text).toBe('字');
    write({});
    forgetEmptied();
    expect(reopen().text, String(isStartedAnew)).toBe('');
  }
});

test('a draft whose film did not arrive is not called saved', async () => {
  vi.spyOn(API, 'isRemote').mockReturnValue(true);
  vi.spyOn(API, 'uploadVideo').mockRejectedValue(new Error('网络连接中断'));
  const file = new File([], 'a.mp4');
  write({ text: '潮', video: { file, url: 'blob:1', duration: 3, name: '', fit: '' } });
  leaveComposer();
  await vi.runAllTimersAsync();
  expect(said.at(-1)).toBe('视频草稿上传失败，已先保存文字和图片');
  expect(ui.compose.text).toBe('');
  expect(reopen()).toMatchObject({ text: '潮', video: null });
  vi.restoreAllMocks();
});

test('a post that failed in an earlier run of the app waits as a draft when its member leaves', () => {
  const failed = { ...blankPost(), id: 'p_1', text: '潮声', pending: true, sendError: '网络中断' };
  Store.get().posts = [failed, { ...blankPost(), id: 'p1', text: '早就在了' }];
  write({});
  keepUnsent();
  expect(reopen().text).toBe('潮声');
});

test('posts that failed in an earlier run take no place of a draft that was saved', async () => {
  const failed = { ...blankPost(), pending: true, sendError: '网络中断' };
  write({ text: '存着的' });
  await saveComposeDraft();
  Store.get().posts = ['潮声', '雨声', ''].map((text, i) => ({ ...failed, id: `p_${i}`, text }));
  write({});
  keepUnsent();
  expect(reopen().text).toBe('潮声');
  clearComposeDraft();
  expect(reopen().text).toBe('存着的');
});

test('a post of an earlier run that is tried again and then given up keeps its words', () => {
  vi.spyOn(API, 'isRemote').mockReturnValue(true);
  vi.spyOn(API, 'publishPost').mockReturnValue(new Promise(() => {}));
  const failed = { pending: true, sendError: '网络中断', video: '/media/a.mp4' };
  Store.get().posts = [{ ...blankPost(), ...failed, id: 'p_1', text: '潮声' }];
  write({});
  retryPost('p_1');
  cancelPost('p_1');
  expect(ui.compose).toMatchObject({ text: '潮声', video: { url: '/media/a.mp4' } });
  vi.restoreAllMocks();
});
