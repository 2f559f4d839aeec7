import { G } from '../core/base/app';
import { fmtBytes, fmtEta } from '../core/base/text';
import { act } from '../core/markup/act';
import { html, type Markup } from '../core/markup/html';
import type { Post } from '../core/records';

/** How far a post of this phone has come on its way to the server, or what stopped it. */
export function sendStateHTML(post: Post): Markup {
  return post.sending ? progressHTML(post) : failureHTML(post);
}

function progressHTML(post: Post): Markup {
  const { percent, label } = progressOf(post);
  return html`
    <div class="post-send-state">
      <div class="post-send-line"><span>${label}</span><b>${percent}</b></div>
      <div class="post-send-bar"><i style="width: ${percent}"></i></div>
      <div class="post-send-meta">${detailsOf(post).map((detail) => html`<span>${detail}</span>`)}</div>
      <div class="post-send-warn">请不要清除应用后台，也不要离开应用；上传中断后只能重新选择文件。<button type="button" class="post-send-cancel" ${act('cancel-upload', post.id)}>取消上传</button></div>
    </div>`;
}

function progressOf({ sendProgress = 0, sendLabel }: Post) {
  const percent = `${Math.min(100, Math.max(0, Math.round(sendProgress)))}%`;
  return { percent, label: sendLabel || '正在发送中…' };
}

/**
 * Shows the progress many times a second, so it writes the few words that change and nothing else. The
 * button beside them stays the same one under the finger.
 */
export function paintPostSendState(post: Post): void {
  const block = document.querySelector(`.post[data-id="${CSS.escape(post.id)}"] .post-send-state`);
  if (!block || !post.sending) return;
  const { percent, label } = progressOf(post);
  const bar = block.querySelector<HTMLElement>('.post-send-bar i');
  if (bar) bar.style.width = percent;
  const places = block.querySelectorAll('.post-send-line > *, .post-send-meta > span');
  for (const [i, words] of [label, percent, ...detailsOf(post)].entries()) {
    const place = places[i];
    if (place) place.textContent = words;
  }
}

/** What was sent, how fast it goes, how long it will take. */
function detailsOf(post: Post): [string, string, string] {
  const { sendLoaded = 0, sendTotal = 0, sendSpeed = 0, sendStage } = post;
  const isComplete = sendStage === 'complete';
  const left = sendTotal - sendLoaded;
  const eta = sendSpeed > 0 && left > 0 && fmtEta(left / sendSpeed).replace('约 ', '');
  return [
    sendTotal > 0 ? `已传 ${fmtBytes(sendLoaded)} / ${fmtBytes(sendTotal)}` : '正在准备文件…',
    sendSpeed > 0 ? `${fmtBytes(sendSpeed)}/s` : isComplete ? '服务器合并中' : '计算速度中…',
    eta ? `预计还需 ${eta}` : isComplete ? '马上完成' : '正在估算…',
  ];
}

/** After a restart of the app the files are gone, and with them the way to send again. */
function failureHTML({ id, sendError }: Post): Markup {
  const canRetry = Object.hasOwn(G._publishJobs ?? {}, id);
  return html`
    <div class="post-send-state error">
      <div class="post-send-line"><span>发送失败</span><b>未发布</b></div>
      <div class="post-send-meta"><span>${sendError}</span></div>
      ${canRetry && html`<button type="button" class="post-send-retry" ${act('retry-post', id)}>重新发送</button>`}
      <div class="post-send-actions"><button type="button" class="post-send-delete" ${act('cancel-upload', id)}>删除这条</button></div>
    </div>`;
}
