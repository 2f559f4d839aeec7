import { API } from '../core/api';
import { act } from '../core/markup/act';
import { attr, html, list, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { vBadge } from '../core/markup/verify-badge';
import type { Chat } from '../core/records';
import { navBar } from '../shell/frame/nav-bar';
import { isMutual } from '../shell/members/follow-state';
import { isWithBlocked } from './allowance';
import { chatNoticesHTML } from './chat-notices';
import { chatTitle } from './chat-title';
import { composerState, isPeerMinor } from './composer-state';
import { isTyping } from './demo-replies';
import { groupOwnerName } from './group-owner';
import { hiddenCount, messageRowsHTML } from './message-rows';
import { chatOnScreen } from './temporary-chat';

export function renderChat(): Markup {
  const chat = chatOnScreen();
  if (!chat) return missingChat();
  const hidden = hiddenCount(chat);
  return html`
    <div class="page chat-page">
      ${headHTML(chat)}
      ${chatNoticesHTML(chat)}
      <div id="chatScroll" class="chat-scroll from-end">
        ${
          chat.dissolved &&
          html`<p class="chat-over"><b>该群聊已解散</b>　无法在已解散的群聊中发送消息。</p>`
        }
        ${
          hidden > 0 &&
          html`<button type="button" class="chat-earlier"${act('load-earlier')}>查看更早消息（还有 ${hidden} 条）</button>`
        }
        <div class="chat-rows" role="log" data-list="chat">${messageRowsHTML(chat)}</div>
        <div id="chatTyping" class="chat-typing"${attr('hidden', !isTyping(chat.id))}>对方正在输入…</div>
        <div class="chat-end"></div>
      </div>
      ${composerHTML(chat)}
    </div>`;
}

function missingChat(): Markup {
  return html`
    <div class="page chat-page">
      ${navBar('')}
      <div class="empty">${icon('message')}<p>会话不存在</p></div>
    </div>`;
}

function headHTML(chat: Chat): Markup {
  return html`
    <header class="nav">
      <button type="button" class="icon-btn"${act('go-back')} aria-label="返回">${icon('back')}</button>
      <div class="nav-mid">
        <div class="nav-title"><span>${chatTitle(chat)}</span>${chat.official && vBadge('', 'blue')}</div>
        <div data-list="chat-sub">${subtitleHTML(chat)}</div>
      </div>
      <button type="button" class="icon-btn"${act('chat-more')} aria-label="更多">${icon('more')}</button>
    </header>`;
}

/** A list of its own, because a new message may bring another number of members. */
export function subtitleHTML(chat: Chat): Markup {
  return list(
    'chat-sub',
    [subtitleOf(chat)],
    () => 'sub',
    (text) => html`<span class="nav-sub">${text}</span>`,
  );
}

function subtitleOf(chat: Chat): string {
  if (chat.dissolved) return '该群聊已解散';
  if (chat.official) return '官方团队';
  if (chat.type === 'group') return `${chat.members} 人 · 群主 ${groupOwnerName(chat)}`;
  if (isPeerMinor(chat)) return '未成年人保护 · 请关爱未成年人';
  const areFriends = API.isRemote() ? chat.mutual : isMutual(chat.peer);
  return areFriends ? '互相关注' : '未互相关注';
}

function composerHTML(chat: Chat): Markup {
  const { canInput, placeholder } = composerState(chat);
  // What was being written to somebody who is blocked is there again when they are not any more.
  return html`
    <div class="bar-foot">
      <div class="${canInput ? 'composer' : 'composer off'}"${attr('hidden', isWithBlocked(chat))}>
        <button type="button" class="icon-btn"${act('msg-more')} aria-label="发送图片或视频">${icon('plus')}</button>
        <div id="chatInput" role="textbox" aria-label="输入消息" aria-multiline="true" enterkeyhint="send"
          contenteditable="${canInput ? 'plaintext-only' : 'false'}"${attr('aria-readonly', !canInput && 'true')}
          data-ph="${placeholder}"></div>
        <button type="button" class="icon-btn"${act('emoji')} title="表情" aria-label="表情">${icon('smile')}</button>
        <button type="button" id="sendBtn" class="send" data-keep-focus${act('send')}${attr('disabled', !canInput)}>发送</button>
      </div>
    </div>`;
}
