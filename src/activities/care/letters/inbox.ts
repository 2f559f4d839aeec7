/*
 * Builds the markup of received letters from `state.letters` and changes no state itself. A failed
 * load is shown first, then the hint for an empty inbox, and otherwise the letters one after
 * another. The letter named in `state.letters.replying` also gets the reply box, whose text
 * `postReply` reads back under the key that `replyPlace` makes. The tap targets carry the letter's
 * id in data attributes, so a tap can be traced to its letter without reading the text.
 */
import { fmtTime } from '../../../core/base/time';
import { attr, html, type Markup } from '../../../core/markup/html';
import { use } from '../controls';
import { emptyHTML, failedHTML } from '../parts';
import { reportButton } from '../report/button';
import { state } from '../state';
import care from '../words.json';
import { answerHTML } from './answer';
import { retryLetters } from './load';
import type { ReceivedLetter } from './record';
import { LONGEST_REPLY, postReply, replyPlace } from './write';

export function inboxHTML(): Markup {
  const { inbox, inboxErr } = state.letters;
  // The error goes before the empty check: `noLetters` keeps the old list and sets the flag, and
  // an empty list after a failure would otherwise read as "no letters yet".
  if (inboxErr) {
    const retry = use('data-md-letter-retry', 'inbox');
    return failedHTML('收件箱暂时无法加载，请稍后重试', retry, retryLetters.isBusy());
  }
  if (!inbox.length) return emptyHTML('还没有收到来信', '同好寄给你的匿名来信会出现在这里');
  return html`${inbox.map(letterHTML)}`;
}

function letterHTML(letter: ReceivedLetter): Markup {
  const { id, text, ts, deleted, unread, replied, reply } = letter;
  if (deleted) return deletedHTML(id, ts, '这封信已被管理员删除，无法回复。');
  // Both `reply` and `replied` are asked: after an `already_replied` refusal `replied` is set at
  // once, while `reply` stays null until the lists have been loaded again.
  const isReplying = state.letters.replying === id && !reply && !replied;
  return html`
    <article class="md-letter" data-key="${id}">
      <div class="md-letter-top">
        <span class="tag">一封匿名来信</span>${unread && !replied && html`<span class="tag new">未读</span>`}
        <time>${fmtTime(ts)}</time>
      </div>
      <p class="md-letter-text" data-md-quote>${text}</p>
      ${reply && answerHTML(reply, `r_${id}`)}
      <div class="md-foot">
        ${reportButton('letter', id)}${footHTML(letter, isReplying)}
        <button type="button" class="${replied && 'md-go'}"${use('data-md-letter-next', id)}>看下一封</button>
      </div>
      ${isReplying && replyBoxHTML(id)}
    </article>`;
}

function footHTML({ id, replied }: ReceivedLetter, isReplying: boolean): Markup {
  // Answered goes before blocked, so a letter keeps its "replied" mark even when the account may
  // no longer reply.
  if (replied) return html`<span>已回复</span>`;
  if (state.letters.restriction.replyBlocked) return html`<span>回复功能受限</span>`;
  return html`
    <button type="button" class="md-go"${use('data-md-reply', id)} aria-expanded="${String(isReplying)}">${isReplying ? '收起回复' : '回复'}</button>`;
}

function replyBoxHTML(id: string): Markup {
  return html`
    <textarea class="md-area" data-words="${replyPlace(id)}" rows="2" maxlength="${LONGEST_REPLY}"
      aria-label="回复" placeholder="${care.letters.replyPlaceholder}"></textarea>
    <div class="md-acts">
      <small class="md-info">回复仅一次</small>
      <button type="button" class="btn btn-primary"${use('data-md-reply-post', id)}${attr('disabled', postReply.isBusy(id))}>${postReply.isBusy(id) ? '发送中…' : '发送回复'}</button>
    </div>`;
}

/**
 * Sent letters use this too. The caller gives the line, because it mentions replying for a
 * received letter and not for a sent one. The letter's own text is left out.
 */
export function deletedHTML(id: string, ts: number, line: string): Markup {
  return html`
    <article class="md-letter" data-key="${id}">
      <div class="md-letter-top"><span class="tag">已被管理员删除</span><time>${fmtTime(ts)}</time></div>
      <p class="md-text">${line}</p>
    </article>`;
}
