import { dateKey, dayLabel, HOUR, timeHM } from '../../core/base/time';
import { act } from '../../core/markup/act';
import { attr, html, list, type Markup } from '../../core/markup/html';
import { mediaUrl } from '../../core/markup/media-address';
import { pictureHooks } from '../../core/markup/picture-hooks';
import type { HutMessage } from '../state/record';
import { ensure } from '../state/state';
import { chatAvatar } from './avatar';
import { linesOf } from './split-reply';
import { chatUi } from './ui';

/** What was said, what the house says, and the dots while she writes. */
export function messagesHTML(): Markup {
  const { chatMsgs } = ensure();
  const { status, sending } = chatUi();
  if (!chatMsgs.length) {
    return html`<div class="empty">${chatAvatar('xl')}芷歌在这里<small>今天想说什么都可以，慢慢说，她会一条一条回你。</small></div>`;
  }
  return html`
    <div class="zhiri-said-rows" role="log" data-list="hut-talk">${list('hut-talk', rowsOf(chatMsgs), keyOf, rowHTML)}</div>
    ${status?.restricted && html`<p class="chat-over">${status.reason || '由于你的言行触发系统限制，聊天已暂时关闭'}</p>`}
    ${
      sending &&
      html`<div class="msg her">${chatAvatar()}<div class="msg-col"><p class="bubble zhiri-typing" role="status" aria-label="芷歌正在输入"><i></i><i></i><i></i></p></div></div>`
    }`;
}

type Row = readonly HutMessage[];

/** What she says in one go stands beside one picture of her. Last night's answer is no part of this morning's. */
function rowsOf(messages: readonly HutMessage[]): Row[] {
  const rows: HutMessage[][] = [];
  for (const message of messages) {
    const row = rows.at(-1);
    const last = row?.at(-1);
    const goesOn = message.r === 'a' && last?.r === 'a' && message.ts - last.ts < HOUR;
    if (row && goesOn) row.push(message);
    else rows.push([message]);
  }
  return rows;
}

/** 20:10, and of another day 昨天 20:10: the talk goes back for weeks. */
function saidAt(ts: number): string {
  return dateKey(ts) === dateKey() ? timeHM(ts) : dayLabel(ts);
}

function keyOf([first]: Row): string {
  return `${first?.r}${first?.ts}`;
}

function rowHTML(row: Row): Markup {
  const isHers = row[0]?.r === 'a';
  const { freshTs } = chatUi();
  const isFresh = row.some(({ ts }) => ts === freshTs);
  return html`<div class="msg ${isHers ? 'her' : 'mine me'} ${isFresh && 'fresh'}">${isHers && chatAvatar()}<div class="msg-col">${row.map(bubblesHTML)}<time>${saidAt(row.at(-1)?.ts ?? 0)}</time></div></div>`;
}

const MOST_LINES = 3;

function bubblesHTML({ r, text, parts, image, ts }: HutMessage): Markup {
  const isNew = r === 'a' && ts === chatUi().freshTs;
  const words = parts ?? linesOf(text).slice(0, MOST_LINES);
  const bubbles = words.map((line, n) =>
    isNew
      ? html`<p class="bubble is-new"${attr('style', `--n:${Math.min(n, 4)}`)}>${line}</p>`
      : html`<p class="bubble">${line}</p>`,
  );
  return html`${image && pictureHTML(image)}${bubbles}`;
}

/** A picture can be opened once the server has it. */
function pictureHTML(address: string): Markup {
  const picture = html`<img src="${mediaUrl(address)}" alt="图片" loading="lazy" decoding="async"${pictureHooks('chat')}>`;
  return address.startsWith('data:')
    ? html`<span class="msg-img-box">${picture}</span>`
    : html`<button type="button" class="msg-img-box"${act('view-photo', address)}>${picture}</button>`;
}
