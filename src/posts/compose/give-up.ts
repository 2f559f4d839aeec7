import { API } from '../../core/api';
import { Store } from '../../core/document/store';
import type { Post } from '../../core/records';
import { stopAudioIfPost } from '../../media/post-audio';
import { toast } from '../../shell/frame/toast';
import { render } from '../../shell/page/render';
import type { Compose } from '../../shell/state/compose';
import { ui } from '../../shell/state/ui';
import { isStored } from '../picked-files';
import { hasRoom, keepUnfinishedPost, takeBack } from './draft';
import { startPublishJob } from './publish';
import { jobOf, noteGivenUp, publishJobs } from './publish-job';
import { isGif, isLive } from './record';
import { readDraft } from './stored-draft';

/** Takes a post off the feed that has not arrived, and puts its words and files back into the composer. */
export function cancelPost(id: string): void {
  const post = Store.findPost(id);
  const job = publishJobs[id];
  if (job) job.cancel();
  else if (post?.sending) API.cancelUpload();
  delete publishJobs[id];

  const { clientId } = post ?? {};
  const isIt = (one: Post) => one.id === id || Boolean(clientId && one.clientId === clientId);
  const stored = Store.get();
  stored.posts = stored.posts.filter((one) => !isIt(one));
  ui.postsOlder = ui.postsOlder?.filter((one) => !isIt(one)) ?? [];
  Store.forgetPost(id);
  Store.save();
  stopAudioIfPost(id);
  if (job) {
    job.takenBack = withNewAddresses(job.c);
    if (clientId) noteGivenUp(clientId, job.takenBack);
    takeBack({ ...job.takenBack });
  } else if (post) {
    takeBack(composeOf(post));
  }
  render();
  toast('已取消上传');
}

/** The account is being left: what was on its way waits as a draft until its member is back. */
export function keepUnsent(): void {
  const failedBefore = Store.get().posts.filter((post) => post.sendError && !publishJobs[post.id]);
  for (const { c } of Object.values(publishJobs)) takeBack(c);
  for (const compose of failedBefore.map(composeOf)) {
    // A draft that was saved is worth more than what has been left standing.
    if (hasRoom()) takeBack(compose);
  }
  keepUnfinishedPost();
}

/** Tries once more what has failed. */
export function retryPost(id: string): void {
  const post = Store.findPost(id);
  const job = publishJobs[id];
  // The button was tapped twice.
  if (post?.sending) return;
  if (!post) {
    toast('这条上传记录已被清理，请重新选择文件发布');
  } else if (job) {
    post.sendProgress = post.video || post.audio ? 90 : 1;
    void startPublishJob(post, job.text, job.c);
  } else if (isStored(post.video) || isStored(post.audio)) {
    post.sendProgress = 99;
    const compose = composeOf(post);
    // All of it has gone up before.
    Object.assign(jobOf(post, post.text, compose), { mediaUrls: post.media, live: post.live });
    void startPublishJob(post, post.text, compose);
  } else {
    toast('本地文件已失效，请重新选择文件发布');
  }
}

/** Some addresses were let go of when their file had gone up. */
function withNewAddresses(compose: Compose): Compose {
  const anew = <T extends { url: string }>(held: T, file: Blob | undefined): T =>
    file ? { ...held, url: URL.createObjectURL(file) } : held;
  const { media, video, audio } = compose;
  return {
    ...compose,
    media: media.map((entry) => {
      if (isGif(entry)) return anew(entry, entry.__gifFile);
      return isLive(entry) ? anew(entry, entry.__liveFile) : entry;
    }),
    video: video && anew(video, video.file),
    audio: audio && anew(audio, audio.file),
  };
}

/** What is left of a post whose files went with the last run of the app. */
function composeOf(post: Post): Compose {
  const { video, videoDuration, videoWidth, videoHeight, audio, audioDuration, audioTitle } = post;
  return readDraft({
    ...post,
    video: { url: video, duration: videoDuration, width: videoWidth, height: videoHeight },
    audio: { url: audio, duration: audioDuration, title: audioTitle },
  });
}
