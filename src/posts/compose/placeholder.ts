import { Store } from '../../core/document/store';
import type { Post } from '../../core/records';
import type { Compose } from '../../shell/state/compose';
import { MASK } from '../post-state';
import { formerClientId } from './publish-job';
import { addressOf, hasLiveMedia, isLive, liveFromCompose } from './record';

/** Puts the post on top of the feed, where it stands for all the time that it is on its way. */
export function addSendingPost(text: string, c: Compose): Post {
  const now = Date.now();
  const { video, audio, anon } = c;
  const { official, uid } = Store.get().me;
  return Store.addPost({
    id: `p_${now}`,
    uid: uid || 'me',
    clientId: formerClientId(c) ?? `c${now}_${Math.floor(Math.random() * 9999)}`,
    ...author(anon),
    ...(official !== undefined && { official }),
    anon,
    visibility: c.visibility,
    ts: now,
    text,
    html: c.html ?? '',
    tags: [...c.tags],
    media: video ? [] : (c.media.map(addressOf) as Post['media']),
    live: video ? [] : liveFromCompose(c),
    video: video?.url ?? '',
    videoDuration: video?.duration ?? 0,
    videoWidth: video?.width ?? 0,
    videoHeight: video?.height ?? 0,
    audio: audio?.url ?? '',
    audioDuration: audio?.duration ?? 0,
    audioTitle: audio?.title ?? '',
    likes: 0,
    liked: false,
    comments: [],

    fresh: true,
    pending: true,
    sending: true,
    sendProgress: 0,
    sendLoaded: 0,
    sendTotal: bytesOf(c),
    sendSpeed: 0,
    sendStage: 'upload',
    sendLabel: firstLabel(c),
    sendStartedAt: now,
    sendEta: 0,
    sendError: '',
  });
}

function author(anon: boolean) {
  const { name, avatar, photo, v, vType = 'blue', vSub = '' } = Store.get().me;
  const marks = { vType, vSub };
  return anon ? { ...MASK, ...marks } : { name: name || '我', avatar, photo, v, ...marks };
}

/** What has to be uploaded before the pictures, which are small. */
export function bytesOf(c: Compose): number {
  const clips = c.liveOn ? c.media.filter(isLive).map((entry) => entry.__liveFile) : [];
  return [c.video?.file, c.audio?.file, ...clips].reduce((sum, file) => sum + (file?.size ?? 0), 0);
}

function firstLabel(c: Compose): string {
  if (c.video?.file) return '正在上传视频…';
  if (c.audio?.file) return '正在上传音频…';
  return c.media.length ? pictureLabel(c) : '正在发布…';
}

export function pictureLabel(c: Compose): string {
  return hasLiveMedia(c) ? '正在上传图片与动态…' : '正在上传图片…';
}
