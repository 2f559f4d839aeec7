import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { API } from '../../core/api';
import { blankPost } from '../../core/base/blank';
import { emptySeed } from '../../core/document/seed';
import { Store } from '../../core/document/store';
import type { Uploaded } from '../../core/files/typed-uploads';
import type { UploadProgress } from '../../core/files/upload';
import {
  type Compose,
  emptyCompose,
  type PickedGif,
  type PickedLive,
} from '../../shell/state/compose';
import { ui } from '../../shell/state/ui';
import { pickComposeMedia } from './add-media';
import { addSendingPost } from './placeholder';
import { jobOf } from './publish-job';
import { uploadPost } from './upload-post';

const shown: string[] = [];
vi.mock('../post-send-state', () => ({
  paintPostSendState: (post: { sendProgress: number; sendLabel: string }) =>
    shown.push(`${post.sendProgress} ${post.sendLabel}`),
}));

const film = new File(['-'], 'film.mp4');
vi.mock('../../shell/page/render', () => ({ render() {} }));
vi.mock('../../shell/frame/toast', () => ({ toast() {} }));
vi.mock('../../core/files/choose-file', () => ({ chooseFile: async () => film }));
let whileReading = () => {};
vi.mock('../../media/pick/read-media', async (actual) => ({
  ...(await actual<typeof import('../../media/pick/read-media')>()),
  async readVideoMeta() {
    whileReading();
    return { ok: true, duration: 200, width: 640, height: 360, shortSide: 360 };
  },
}));

/** Names of what went up, in order. The next that is named here fails. */
const sent: string[] = [];
let failing = '';

function store(name: string): Promise<Uploaded> {
  if (name === failing) {
    failing = '';
    return Promise.reject(new Error('网络连接中断'));
  }
  sent.push(name);
  return Promise.resolve({ url: `/media/${name}` });
}

beforeEach(() => {
  Store.data = emptySeed();
  Store.get().me.uid = 'u7';
  const half: UploadProgress = { loaded: 50, total: 100, speed: 10, percent: 50 };
  vi.spyOn(API, 'uploadAudio').mockImplementation((_, onProgress) => {
    onProgress?.(half);
    onProgress?.({ ...half, loaded: 100, stage: 'complete' });
    return store('song.mp3');
  });
  vi.spyOn(API, 'uploadImage').mockImplementation((address) => store(address.slice(5)));
  vi.spyOn(API, 'uploadImageBlob').mockImplementation(() => store('moving.gif'));
  vi.spyOn(API, 'uploadVideo').mockImplementation((file) => store((file as File).name));
});
afterEach(() => {
  vi.restoreAllMocks();
  for (const list of [shown, sent]) list.length = 0;
});

const gif = { __gifFile: new File([], 'a.gif'), url: 'blob:1', gif: true, name: '' } as PickedGif;
const live = (name: string): PickedLive => ({
  __liveFile: new File([], `${name}.mp4`),
  url: `blob:${name}`,
  still: `data:${name}.jpg`,
  duration: 2,
  width: 4,
  height: 3,
  name,
});

test('files go up step by step, and after a failure only those that are missing', async () => {
  const file = new File(['-'], 'song.wav');
  const song = { file, url: 'blob:2', duration: 9, name: '', title: '潮信' };
  const c: Compose = {
    ...emptyCompose(),
    media: ['data:one.jpg', gif, '/media/old.jpg'],
    audio: song,
  };
  const post = addSendingPost('潮', c);
  const job = jobOf(post, '潮', c);
  failing = 'one.jpg';
  await expect(uploadPost(post, job)).rejects.toThrow('网络连接中断');
  expect(shown.slice(0, 3)).toEqual([
    '43 正在上传音频…',
    '85 音频已传完，正在服务器合并…',
    '88 正在上传图片…',
  ]);
  shown.length = 0;
  post.sendProgress = 1;
  await uploadPost(post, job);
  expect(shown.map((step) => Number.parseInt(step, 10))).toEqual([88, 91, 93, 96]);
  expect(sent.filter((name) => name === 'song.mp3')).toHaveLength(1);
  expect(post).toMatchObject({
    audio: '/media/song.mp3',
    media: ['/media/one.jpg', '/media/moving.gif', '/media/old.jpg'],
    live: [],
  });
});

test('a motion photo whose clip fails goes out as a still', async () => {
  const c: Compose = { ...emptyCompose(), media: [live('a'), live('b')] };
  const post = addSendingPost('', c);
  failing = 'a.mp4';
  const job = jobOf(post, '', c);
  await uploadPost(post, job);
  expect(post.media).toEqual(['/media/a.jpg', '/media/b.jpg']);
  expect(post.live).toEqual([
    { image: '/media/b.jpg', video: '/media/b.mp4', duration: 2, width: 4, height: 3 },
  ]);
  expect(shown.slice(-3)).toEqual([
    '96 正在上传动态画面 1/2…',
    '96 正在上传动态画面 2/2…',
    '98 正在上传动态画面 2/2…',
  ]);
  expect(job.failedClips).toBe(1);
});

test('a film that was sent before the phone had read it stays in its post', async () => {
  vi.spyOn(API, 'isRemote').mockReturnValue(true);
  Store.get().me.levelOverride = 5;
  const c = emptyCompose();
  ui.compose = c;
  whileReading = () => {
    addSendingPost('', c);
    ui.compose = emptyCompose();
  };
  await pickComposeMedia();
  const [post = blankPost()] = Store.get().posts;
  await uploadPost(post, jobOf(post, '', c));
  const known = { videoDuration: 200, videoWidth: 640, videoHeight: 360 };
  expect(post).toMatchObject({ video: '/media/film.mp4', ...known });
});
