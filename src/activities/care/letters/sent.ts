/*
 * Draws the letters the member has sent, from `state.letters.mine`, with their replies below. The
 * cases come in the same order as in the inbox: failure with a retry button, hint for an empty
 * list, then the letters under a general note.
 */
import { fmtTime } from '../../../core/base/time';
import { html, type Markup } from '../../../core/markup/html';
import { use } from '../controls';
import { emptyHTML, failedHTML } from '../parts';
import { state } from '../state';
import care from '../words.json';
import { answerHTML } from './answer';
import { deletedHTML } from './inbox';
import { retryLetters } from './load';
import type { SentLetter } from './record';

export function letterMineHTML(): Markup {
  const { mine, mineErr } = state.letters;
  // Has its own flag, because an older server is asked for the two lists separately and one may
  // fail while the other is shown.
  if (mineErr) {
    const retry = use('data-md-letter-retry', 'mine');
    return failedHTML('寄出的信暂时无法加载，请稍后重试', retry, retryLetters.isBusy());
  }
  if (!mine.length) return emptyHTML('你还没有寄出的信', '寄出的信和收到的回复会在这里显示');
  return html`<p class="md-careful">${care.letters.sentNote}</p>${mine.map(letterHTML)}`;
}

function letterHTML({ id, text, ts, deleted, replyUnread, replies }: SentLetter): Markup {
  // Returns before the replies are reached, so those of a deleted letter are not drawn either.
  if (deleted) return deletedHTML(id, ts, '这封信已被管理员删除。');
  // A deleted reply keeps its place as a short notice. A reply that came without an id is drawn
  // under the id of its letter.
  return html`
    <article class="md-letter" data-key="${id}">
      <div class="md-letter-top">
        <span class="tag">我寄出的信</span>${replyUnread && html`<span class="tag new">新回复</span>`}
        <time>${fmtTime(ts)}</time>
      </div>
      <p class="md-letter-text" data-md-quote>${text}</p>
      ${
        replies.length
          ? replies.map((reply) =>
              reply.deleted
                ? html`<p class="md-reply">这条回复已被管理员删除</p>`
                : answerHTML(reply, reply.id || id),
            )
          : html`<p class="md-careful">暂无回复</p>`
      }
    </article>`;
}
