import { Store } from '../../core/document/store';
import { pauseOf } from '../../core/rules/standing';
import { stopComposeAudioPreview } from '../../media/post-audio';
import { toast } from '../../shell/frame/toast';
import { showBanNotice } from '../../shell/news/ban-notice';
import { forgetPlace, render } from '../../shell/page/render';
import { bringIntoSight } from '../../shell/page/scroll';
import { emptyCompose } from '../../shell/state/compose';
import { change, ui } from '../../shell/state/ui';
import { clearComposeDraft, isSavingDraft } from './draft';
import { readCompose } from './field';
import { addSendingPost } from './placeholder';
import { sendingPosts, startPublishJob } from './publish';

/** Sends what stands in the composer, and gives its member back to the community at once. */
export function publishPost(): void {
  const { me } = Store.get();
  const pause = pauseOf(me, 'post');
  readCompose();
  const { compose } = ui;
  const { text, media, video, audio, preparing } = compose;
  if (me.banned) {
    showBanNotice();
  } else if ((me.muteUntil ?? 0) > Date.now()) {
    toast('账号处于禁言状态，暂时无法发帖');
  } else if (pause) {
    toast(pause);
  } else if (sendingPosts() > 0) {
    toast('当前有视频/音频正在上传，完成前不能再次发帖');
  } else if (isSavingDraft()) {
    toast('草稿正在保存，请稍候再发布');
  } else if (preparing) {
    toast('图片正在处理，请稍候再发布');
  } else if (!text && !media.length && !video && !audio) {
    toast('写点内容再发布');
  } else {
    stopComposeAudioPreview();
    const post = addSendingPost(text, compose);
    clearComposeDraft();
    change({
      compose: emptyCompose(),
      view: 'community',
      tab: 'community',
      stack: [],
      topic: '全部',
    });
    forgetPlace();
    render();
    // On a small phone the feed begins below the screen.
    bringIntoSight(document.querySelector('.post-send-state'));
    void startPublishJob(post, text, compose);
  }
}
