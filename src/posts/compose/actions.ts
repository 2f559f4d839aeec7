import type { ActionTable } from '../../core/markup/act';
import { toast } from '../../shell/frame/toast';
import { render } from '../../shell/page/render';
import { ui } from '../../shell/state/ui';
import { releaseAddress } from '../picked-files';
import { dropAudio, pickComposeAudio } from './add-audio';
import { dropVideo, pickComposeMedia } from './add-media';
import { applyFormat } from './format';
import { cancelPost, retryPost } from './give-up';
import { leaveComposer } from './leave';
import { publishPost } from './publish-post';
import { isLive, MOST, VISIBILITIES } from './record';

/** What the composer offers, and the card of a post that is on its way. */
export const composeActions = {
  'compose-cancel': { run: () => leaveComposer() },
  'compose-publish': { run: () => publishPost() },
  'compose-bold': { run: () => applyFormat('bold') },
  'compose-italic': { run: () => applyFormat('italic') },
  'compose-underline': { run: () => applyFormat('underline') },
  'rich-locked': { run: (_, button) => toast(`LV${button?.dataset.need ?? 3} 后解锁这个格式`) },

  'add-media': { run: () => void pickComposeMedia() },
  'rm-media': { run: (index) => removePicture(Number(index)) },
  'toggle-live-photo': { run: () => toggleLive() },
  'toggle-original': { run: () => toggleOriginal() },
  'rm-video': { run: () => removeVideo() },
  'toggle-video-fit': { run: () => toggleFit() },
  'add-audio': { run: () => void pickComposeAudio() },
  'rm-audio': { run: () => removeAudio() },

  'toggle-tag': { run: (topic) => toggleTopic(topic ?? '') },
  'compose-vis': { run: (audience) => chooseAudience(audience ?? '') },
  'toggle-anon': { run: () => toggleAnonymous() },

  'cancel-upload': { run: (id) => cancelPost(id ?? '') },
  'retry-post': { run: (id) => retryPost(id ?? '') },
} satisfies ActionTable;

type Table = typeof composeActions;
declare module '../../core/markup/act' {
  interface ActionRegistry extends Table {}
}

function removePicture(index: number): void {
  const { compose } = ui;
  const { media } = compose;
  releaseAddress(media[index] ?? null);
  compose.media = media.filter((_, i) => i !== index);
  // The next motion photo begins as they all do.
  if (!compose.media.some(isLive)) compose.liveOn = true;
  render();
}

function toggleLive(): void {
  const { compose } = ui;
  compose.liveOn = !compose.liveOn;
  render();
  toast(
    compose.liveOn
      ? '动态照片已开启：选到动态照片会保留画面和声音'
      : '动态照片已关闭：图片只发静态首帧',
  );
}

function toggleOriginal(): void {
  const { compose } = ui;
  compose.original = !compose.original;
  render();
  toast(
    compose.original
      ? '原图模式已开启：之后选择的图片按高画质上传'
      : '原图模式已关闭：图片按标准画质上传，更省流量',
  );
}

function removeVideo(): void {
  dropVideo(ui.compose);
  render();
  toast('已移除视频');
}

function toggleFit(): void {
  const { video } = ui.compose;
  if (!video) return;
  video.fit = video.fit === 'cover' ? '' : 'cover';
  render();
  toast(video.fit ? '已按填满画面显示，发布后上下黑边会被裁掉' : '已按视频原始比例显示');
}

function removeAudio(): void {
  dropAudio(ui.compose);
  render();
  toast('已移除音频');
}

function toggleTopic(topic: string): void {
  const { compose } = ui;
  const { tags } = compose;
  if (tags.includes(topic)) compose.tags = tags.filter((one) => one !== topic);
  else if (tags.length < MOST) compose.tags = [...tags, topic];
  else toast('最多选 3 个话题');
  render();
}

function chooseAudience(audience: string): void {
  ui.compose.visibility = VISIBILITIES.has(audience) ? audience : 'public';
  render();
}

function toggleAnonymous(): void {
  ui.compose.anon = !ui.compose.anon;
  render();
}
