import { API } from '../../core/api';
import { chooseFile } from '../../core/files/choose-file';
import { motionClip } from '../../core/files/compress-image';
import { isKind } from '../../media/pick/file-kinds';
import { mayUseVideo } from '../../media/pick/gates';
import { askAboutGif } from '../../media/pick/gif-question';
import { readStill, readVideoMeta, videoTrouble } from '../../media/pick/read-media';
import { pauseAllVideos } from '../../media/videos';
import { toast } from '../../shell/frame/toast';
import { render } from '../../shell/page/render';
import type { Compose, PickedMedia } from '../../shell/state/compose';
import { ui } from '../../shell/state/ui';
import { pickedGif, releaseAddress } from '../picked-files';
import { MOST } from './record';

const MIB = 1024 * 1024;
const LARGEST_PHOTO = 80 * MIB;
const LARGEST_CLIP = 48 * MIB;
const LONGEST_CLIP = 15;
const LONGEST_VIDEO = 90.5;

/** Pictures and films in one chooser: many web views show only the first kind of a list. */
export async function pickComposeMedia(): Promise<void> {
  const file = await chooseFile('');
  if (file) await addComposeFile(file);
}

export async function addComposeFile(file: File): Promise<void> {
  const { compose } = ui;
  if (isKind('video', file)) {
    if (compose.audio) toast('音频不能和视频一起发送，请先移除音频');
    else await acceptPostVideoFile(compose, file);
  } else if (!isKind('picture', file)) {
    toast('这个文件既不是图片也不是视频，请重新选择');
  } else if (isKind('gif', file)) {
    askAboutGif({
      moving: '发出去会动，列表里先显示静态首帧，点开查看器可以播放。',
      still: '体积更小，但不会动。',
      keep: () => addComposeGifFile(compose, file),
      stop: () => void addFirstFrame(compose, file),
    });
  } else {
    await addComposePhotoFile(compose, file);
  }
}

/**
 * Large photos take a moment, in which the member goes on writing. A cell of the grid waits for each, and
 * so does publishing.
 */
async function prepare<T>(compose: Compose, read: () => Promise<T>): Promise<T> {
  compose.preparing = (compose.preparing ?? 0) + 1;
  render();
  const picture = await read();
  compose.preparing--;
  return picture;
}

async function addFirstFrame(compose: Compose, file: File): Promise<void> {
  const frame = await prepare(compose, () => readStill(file));
  if (frame) add(compose, frame, '已添加静态图片');
  else render();
}

async function addComposePhotoFile(compose: Compose, file: File): Promise<void> {
  const { clip, notice, still } = await prepare(compose, async () => ({
    ...(compose.liveOn ? await clipOf(file) : PLAIN),
    still: await readStill(file, compose.original),
  }));
  if (!still) {
    render();
  } else if (!clip) {
    add(compose, still, notice);
  } else {
    const url = URL.createObjectURL(clip.__liveFile);
    const live = { ...clip, url, still, name: file.name || '动态照片' };
    add(compose, live, '已添加动态照片 · 左下角可播放一次');
  }
}

interface Clip {
  __liveFile: File;
  duration: number;
  width: number;
  height: number;
}

const PLAIN: { clip?: Clip; notice: string } = { notice: '已添加图片' };

/** The clip of a motion photo, or what to tell the member when it is not taken. */
async function clipOf(file: File): Promise<typeof PLAIN> {
  if (!isKind('jpeg', file) || file.size > LARGEST_PHOTO) return PLAIN;
  const found = await motionClip(file).catch(() => null);
  if (!found) return PLAIN;
  if (found.size > LARGEST_CLIP) return { notice: '动态画面太大，已按静态图片添加' };
  const __liveFile = new File([found], `motion-${Date.now()}.mp4`, { type: 'video/mp4' });
  const { ok, duration, width, height } = await readVideoMeta(__liveFile);
  if (!ok) return { notice: '动态画面读取失败，已按静态图片添加' };
  if (duration > LONGEST_CLIP) return { notice: '动态画面超过 15 秒，已按静态图片添加' };
  return { clip: { __liveFile, duration, width, height }, notice: '' };
}

function addComposeGifFile(compose: Compose, file: File): void {
  add(compose, pickedGif(file), '已添加动图，发布时保留动图效果');
}

/** A post has pictures or a film. The film goes only now, when the picture is really there. */
function add(compose: Compose, entry: PickedMedia, notice: string): void {
  // What was chosen for a post that has left meanwhile belongs to no other.
  if (ui.compose !== compose || compose.media.length >= MOST) {
    releaseAddress(entry);
    if (ui.compose === compose) toast('最多 3 张图片');
    return;
  }
  dropVideo(compose);
  compose.media = [...compose.media, entry];
  render();
  toast(notice);
}

/** Shows the film at once, for some phones never say anything about it. Its limits are checked after. */
async function acceptPostVideoFile(compose: Compose, file: File): Promise<void> {
  if (!mayUseVideo('视频帖')) return;
  if (!API.isRemote()) {
    toast('视频帖需连接服务器后使用');
    return;
  }
  const { media } = compose;
  dropVideo(compose);
  const url = URL.createObjectURL(file);
  const video = { file, url, duration: 0, name: file.name || '视频', fit: 'cover' };
  Object.assign(compose, { media: [], video } satisfies Partial<Compose>);
  render();
  toast('已添加视频，发布时自动上传');

  const meta = await readVideoMeta(file);
  if (compose.video?.file !== file) {
    media.forEach(releaseAddress);
    return;
  }
  // A post that has left meanwhile keeps its film: without it, it would be another post.
  const isStillHere = ui.compose === compose;
  const trouble = isStillHere && videoTrouble(meta, LONGEST_VIDEO, '视频不能超过 1 分 30 秒');
  if (trouble) {
    // The pictures that had made way for it come back.
    dropVideo(compose);
    compose.media = media;
  } else {
    media.forEach(releaseAddress);
    const { duration, width, height } = meta;
    compose.video.duration = Math.round(duration);
    if (width && height) Object.assign(compose.video, { width, height });
  }
  if (!isStillHere) return;
  render();
  toast(trouble || '视频已就绪');
}

export function dropVideo(compose: Compose): void {
  if (!compose.video) return;
  pauseAllVideos();
  releaseAddress(compose.video);
  compose.video = null;
}
