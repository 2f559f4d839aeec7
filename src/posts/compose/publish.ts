import { API } from '../../core/api';
import { record, text as textOf } from '../../core/base/read';
import { cut } from '../../core/base/text';
import { Store } from '../../core/document/store';
import { GoneFile } from '../../core/files/gone-file';
import type { Post } from '../../core/records';
import { sameAccount } from '../../core/server/connection';
import { refusalOf } from '../../core/server/request';
import { setNativeUploadActive } from '../../media/lifecycle';
import { openDialog } from '../../shell/frame/dialog';
import { toast } from '../../shell/frame/toast';
import { whenFree } from '../../shell/frame/when-free';
import { render } from '../../shell/page/render';
import { type Compose, emptyCompose } from '../../shell/state/compose';
import { ui } from '../../shell/state/ui';
import { fetchNewest } from '../../shell/sync/newest-posts';
import { remotePull } from '../../shell/sync/pull';
import { refreshSelf } from '../../shell/sync/self-refresh';
import { releaseAddress } from '../picked-files';
import { dropDeadFiles } from '../recover-sending';
import { forgetEmptied } from './draft';
import { readCompose } from './field';
import { bytesOf } from './placeholder';
import { goOn, isGivenUp, jobOf, type PublishJob, publishJobs } from './publish-job';
import { isUnchanged } from './record';
import { step, uploadPost } from './upload-post';

export function sendingPosts(): number {
  return Store.get().posts.filter((post) => post.sending).length;
}

/**
 * Brings a post from the top of the feed to the server, wherever its member goes meanwhile. A second try
 * goes on where the first one broke off; the server knows the post by its client id and keeps one.
 */
export async function startPublishJob(post: Post, text: string, c: Compose): Promise<void> {
  const job = jobOf(post, text, c);
  Object.assign(post, {
    sending: true,
    sendError: '',
    sendFailed: false,
    sendProgress: Math.max(1, post.sendProgress ?? 0),
    sendLabel: post.sendLabel || '正在发送中…',
    sendTotal: post.sendTotal || bytesOf(c),
  } satisfies Partial<Post>);
  noteUploads();
  Store.save();
  showPost();
  try {
    if (API.isRemote()) await uploadPost(post, job);
    goOn(job);
    step(post, { sendLabel: '正在发布帖子…', sendProgress: 99, sendSpeed: 0 });
    const reply = API.isRemote() ? await publish(post) : {};
    await arrive(post, job, record(reply));
  } catch (error) {
    if (isGivenUp(job)) delete publishJobs[job.postId];
    else if (error instanceof GoneFile) failForGood(post);
    else fail(post, error);
    noteUploads();
  }
}

/** The phone lets the page live on for as long as something goes up. */
function noteUploads(): void {
  setNativeUploadActive(sendingPosts() > 0);
}

/** The server's word on the post. When only that was lost, its list still has the post. */
async function publish(post: Post): Promise<unknown> {
  try {
    const reply = await API.publishPost(post);
    if (!textOf(record(reply).id)) throw new Error('服务器未确认保存');
    return reply;
  } catch (error) {
    const newest = refusalOf(error).status ? null : await fetchNewest().catch(() => null);
    const arrived = newest?.posts.find(({ clientId }) => clientId === post.clientId);
    if (!arrived) throw error;
    return arrived;
  }
}

async function arrive(
  post: Post,
  job: PublishJob,
  { id, reviewStatus, pendingReview, message }: Readonly<Record<string, unknown>>,
): Promise<void> {
  if (job.uid !== (Store.get().me.uid ?? '')) return;
  delete publishJobs[job.postId];
  for (const file of [job.c.video, job.c.audio]) if (API.isRemote()) releaseAddress(file);
  Store.renamePost(post, textOf(id) || post.id);
  Object.assign(post, {
    // The server's list may lag behind its own reply. Until it has the post, no merge may drop it.
    pending: API.isRemote(),
    sending: false,
    sendError: '',
    sendProgress: 100,
    reviewStatus: textOf(reviewStatus) || 'approved',
  } satisfies Partial<Post>);
  noteUploads();
  // Given up too late: the words that went back into the composer would go out twice.
  if (job.takenBack && isInComposer(job.takenBack)) {
    ui.compose = emptyCompose();
    forgetEmptied();
  }
  if (pendingReview) {
    const stored = Store.get();
    stored.posts = stored.posts.filter((one) => one.id !== post.id);
    Store.forgetPost(post.id);
    const isMine = sameAccount();
    whenFree(() => isMine() && tellOfReview(textOf(message)));
  } else {
    toast(sayPublished(job));
  }
  Store.save();
  showPost();
  if (!API.isRemote()) return;
  if (!pendingReview) await remotePull().catch(() => {});
  render();
  await refreshSelf(true);
}

/** Of two lines in a row nobody reads the first. */
function sayPublished({ failedClips, c }: PublishJob): string {
  if (failedClips) return `${failedClips} 段动态画面上传失败，已按静态图片发布`;
  return c.visibility === 'public' ? '发布成功，帖子已公开' : '发布成功';
}

/** Whoever has written on since would lose more than what has been sent. */
function isInComposer(sent: Readonly<Compose>): boolean {
  readCompose();
  return isUnchanged(ui.compose, sent);
}

function tellOfReview(words: string): void {
  const desc = words || REVIEW;
  openDialog({ title: '发帖已进入人工审核', desc, okText: '知道了', cancelText: '' });
}

const REVIEW =
  '由于您的设备存在风险，您的账号已进入风控模式，发帖需要经管理员审核后才能公开。审核结果会通过站内邮件通知。';

/** The post keeps its place, with the reason and a way to send it again. */
function fail(post: Post, error: unknown): void {
  const words = error instanceof Error ? error.message : '';
  const sendError = cut(words, 80) || '网络中断，请重试';
  Object.assign(post, {
    sending: false,
    pending: true,
    sendFailed: true,
    sendProgress: Math.min(99, post.sendProgress ?? 0),
    sendSpeed: 0,
    sendError,
  } satisfies Partial<Post>);
  Store.save();
  showPost();
  toast(`发送失败：${sendError}`);
}

/** Without its file nothing can send it again: it stands there as after a restart of the app. */
function failForGood(post: Post): void {
  delete publishJobs[post.id];
  dropDeadFiles(post);
  fail(post, new Error('文件已经不在了，请删除后重新选择文件发布'));
}

function showPost(): void {
  if (ui.view === 'community' || ui.view === 'postDetail') render();
}
