import { cut, notifyText } from '../core/base/text';
import { chatTime } from '../core/base/time';
import { Store } from '../core/document/store';
import { act } from '../core/markup/act';
import { emojiHTML } from '../core/markup/emoji';
import { html, type Markup, NOTHING } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { vBadge } from '../core/markup/verify-badge';
import type { Chat, Message } from '../core/records';
import { KINDS, kindOf } from '../core/rules/message-kinds';
import { avatarHTML, groupAvatar } from '../shell/members/avatar';
import { hasFailed, LISTS } from '../shell/page/failed-lists';
import { held } from '../shell/page/hold';
import { longList } from '../shell/page/long-list';
import { failedHTML } from '../shell/page/source';
import { ui } from '../shell/state/ui';
import { isAwaitingChats } from '../shell/sync/pull-chats';
import { chatPartner, chatTitle } from './chat-title';
import { isOwn, senderName } from './message-row';

/** The chats that the search leaves, under the way to the singer. */
export function chatListHTML(): Markup {
  const query = ui.search.trim().toLowerCase();
  const chats = chatsFor(query);
  const pinned = chats.filter(isOnTop);
  return html`
    ${SINGER.includes(query) && SINGER_ENTRY}
    ${section('pinned', '置顶', pinned)}
    ${section('others', '全部会话', chats.slice(pinned.length))}
    ${!chats.length && nothingHTML(query)}
    <div class="end"></div>`;
}

function nothingHTML(query: string): Markup {
  if (query || !isAwaitingChats()) return NOT_FOUND;
  return hasFailed('chats') ? failedHTML(LISTS, '会话没有加载出来') : WAITING;
}

const NOT_FOUND = html`<div class="empty">${icon('search')}没有找到相关会话</div>`;

const WAITING = html`
  <div class="list chats-wait" role="status" aria-label="正在读取会话">
    ${[1, 2, 3, 4].map(() => html`<div class="row"><i class="skel avatar"></i><span class="row-main"><i class="skel"></i><i class="skel"></i></span></div>`)}
  </div>`;

/** Chats that were taken off the list can still be found. */
function chatsFor(query: string): Chat[] {
  return Store.get()
    .chats.filter((chat) => (query ? chat.name.toLowerCase().includes(query) : !chat.deleted))
    .sort((a, b) => Number(isOnTop(b)) - Number(isOnTop(a)) || b.updatedAt - a.updatedAt);
}

function isOnTop({ pinned, official }: Chat): boolean {
  return pinned || official;
}

const SINGER = '檀芷歌';

const SINGER_ENTRY = html`
  <button type="button" class="zhige-entry"${act('zhiri-chat-ask')}>
    <img src="img/zhiri-zhige.jpg" alt="${SINGER}" loading="lazy" decoding="async">
    <span class="row-main">
      <b>${SINGER}<span class="tag">AI 角色对话</span></b>
      <small>在小屋里等你，慢慢聊</small>
    </span>
    <span class="go">去小屋 ›</span>
  </button>`;

function section(name: string, label: string, chats: readonly Chat[]): Markup | null {
  if (!chats.length) return null;
  return html`
    <section class="${name}-chats">
      <h2 class="list-label">${label}<i>${chats.length}</i></h2>
      <div class="list" data-list="${name}">${longList(name, chats, (chat) => chat.id, chatItem, HEIGHT)}</div>
    </section>`;
}

/** The height of a chat in the list (px). */
const HEIGHT = 72;

function chatItem(chat: Chat): Markup {
  const { id, type, official, muted, updatedAt } = chat;
  return html`
    <div class="${isOnTop(chat) ? 'row chat-item pinned' : 'row chat-item'}" role="button" tabindex="0"${act('open-chat', id)}${held('chat', id)}>
      ${type === 'group' ? groupAvatar() : avatarHTML(chatPartner(chat))}
      <span class="row-main">
        <b><span>${chatTitle(chat)}</span>${mark(type, official)}${muted && icon('bellOff')}</b>
        <small>${previewOf(chat)}</small>
      </span>
      <span class="chat-side">${chatTime(updatedAt)}${unreadMark(chat)}</span>
    </div>`;
}

function mark(type: Chat['type'], official: boolean): Markup {
  if (official) return vBadge('mini-v', 'blue');
  return type === 'group' ? html`<span class="tag">群</span>` : NOTHING;
}

function unreadMark({ unread, muted }: Chat): Markup {
  if (!unread) return NOTHING;
  if (muted) return html`<span class="count dot" role="img" aria-label="免打扰新消息"></span>`;
  return html`<span class="count">${unread > 99 ? '99+' : unread}</span>`;
}

/** More of a message never fits into its line. */
const PREVIEW = 60;

function previewOf(chat: Chat): Markup | string {
  if (chat.deleted) return '已删除的会话，点开可找回';
  const last = chat.messages.at(-1);
  if (!last) return '';
  const words = emojiHTML(cut(notifyText(last.text), PREVIEW));
  if (last.uid === 'sys') return words;
  return html`${speaker(chat, last)}${nameOfMedia(last) || words}`;
}

function speaker({ type }: Chat, message: Message): string {
  if (isOwn(message)) return '我：';
  return type === 'group' ? `${senderName(message)}：` : '';
}

export function nameOfMedia(message: Message): string {
  const kind = kindOf(message);
  if (kind === 'sticker' && !message.animated) return '[表情]';
  return kind ? KINDS[kind].called : '';
}
