import { API } from '../../core/api';
import type { UploadProgress } from '../../core/files/upload';
import type { LiveEntry, Post } from '../../core/records';
import type { PickedMedia } from '../../shell/state/compose';
import { isStored, releaseAddress } from '../picked-files';
import { paintPostSendState } from '../post-send-state';
import { pictureLabel } from './placeholder';
import { goOn, type PublishJob } from './publish-job';
import { addressOf, isGif, isLive } from './record';

/** Brings all files of a post to the server: the film or song, then the pictures, then what moves in them. */
export async function uploadPost(post: Post, job: PublishJob): Promise<void> {
  const { video, audio, media } = job.c;
  const hasPictures = !video && media.length > 0;
  const show = progressOf(post, hasPictures ? 85 : 99, video ? '视频' : '音频');
  const { signal } = job.control;
  if (video?.file) job.videoUrl ??= stored(await API.uploadVideo(video.file, show, signal));
  else if (audio?.file) job.audioUrl ??= stored(await API.uploadAudio(audio.file, show, signal));
  goOn(job);
  // The phone may have read them only after the post had left.
  if (video && job.videoUrl) {
    const { duration: videoDuration, width: videoWidth = 0, height: videoHeight = 0 } = video;
    Object.assign(post, { video: job.videoUrl, videoDuration, videoWidth, videoHeight });
  }
  if (audio && job.audioUrl) {
    Object.assign(post, { audio: job.audioUrl, audioDuration: audio.duration });
  }
  if (!hasPictures) return;
  job.mediaUrls ??= await uploadPictures(post, job);
  post.media = job.mediaUrls;
  goOn(job);
  job.live ??= await uploadClips(post, job, job.mediaUrls);
  post.live = job.live;
}

function stored({ url }: { url: string }): string {
  if (!isStored(url)) throw new Error('服务器未确认保存');
  return url;
}

function progressOf(post: Post, most: number, what: string): (progress: UploadProgress) => void {
  return ({ loaded, total, speed, stage, done }) => {
    post.sendLoaded = loaded;
    post.sendTotal = total || post.sendTotal || 0;
    if (stage === 'complete' || done) {
      const sendLabel = `${what}已传完，正在服务器合并…`;
      step(post, { sendStage: 'complete', sendSpeed: 0, sendProgress: most, sendLabel });
    } else {
      const share = total ? Math.min(1, loaded / total) : 0;
      const sendProgress = total ? Math.round(share * most) : (post.sendProgress ?? 0);
      step(post, { sendStage: 'upload', sendSpeed: speed, sendProgress });
    }
  };
}

export function step(post: Post, change: Partial<Post>): void {
  Object.assign(post, change);
  paintPostSendState(post);
}

/** All at once, in the order of the composer. */
async function uploadPictures(post: Post, job: PublishJob): Promise<string[]> {
  const { c } = job;
  step(post, { sendLabel: pictureLabel(c), sendProgress: Math.max(88, post.sendProgress ?? 0) });
  let done = 0;
  const urls = await Promise.all(
    c.media.map(async (entry) => {
      const url = await uploadPicture(entry);
      done++;
      step(post, { sendProgress: 88 + Math.round((done / c.media.length) * 8) });
      return url;
    }),
  );
  // Only now: another picture might have failed, and all of them would have to be shown again.
  c.media.filter(isGif).forEach(releaseAddress);
  return urls;
}

async function uploadPicture(entry: PickedMedia): Promise<string> {
  if (isGif(entry)) return stored(await API.uploadImageBlob(entry.__gifFile));
  const address = addressOf(entry);
  if (isStored(address)) return address;
  if (typeof address !== 'string') throw new Error('图片上传失败，请重新选择');
  return stored(await API.uploadImage(address));
}

/** One after the other, for each takes the whole line. One that fails leaves a picture that stands still. */
async function uploadClips(
  post: Post,
  job: PublishJob,
  stills: readonly string[],
): Promise<LiveEntry[]> {
  const { media, liveOn } = job.c;
  const clips = liveOn ? media.filter(isLive) : [];
  const live: LiveEntry[] = [];
  let failed = 0;
  for (const [i, clip] of clips.entries()) {
    goOn(job);
    step(post, { sendLabel: `正在上传动态画面 ${i + 1}/${clips.length}…` });
    const { __liveFile, duration, width, height } = clip;
    const image = stills[media.indexOf(clip)] ?? '';
    try {
      const video = stored(await API.uploadVideo(__liveFile, undefined, job.control.signal));
      live.push({ image, video, duration, width, height });
      step(post, { sendProgress: 96 + Math.round(((i + 1) / clips.length) * 2) });
    } catch {
      goOn(job);
      failed++;
    }
  }
  job.failedClips = failed;
  media.filter(isLive).forEach(releaseAddress);
  return live;
}
