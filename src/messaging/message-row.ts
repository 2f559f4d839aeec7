import { API } from '../core/api';
import { sameUid } from '../core/base/identity';
import { excerpt } from '../core/base/text';
import { Store } from '../core/document/store';
import { act } from '../core/markup/act';
import { emojiHTML } from '../core/markup/emoji';
import { attr, html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import type { Chat, Message, Person } from '../core/records';
import { kindOf } from '../core/rules/message-kinds';
import { avatarHTML } from '../shell/members/avatar';
import { holdMessage } from './held-message';
import { bubble, LONGEST, MEDIA } from './message-media';

/** The faces drawn so far: a long chat has many rows and few members. */
export type Faces = Map<string, Markup>;

/**
 * One message as it stands in its chat. `index` is its place among all messages of the chat. Without
 * faces it goes on with what its sender has said right above, under the same face.
 */
export function messageRowHTML(
  chat: Chat,
  message: Message,
  index: number,
  faces: Faces | null,
): Markup {
  if (message.uid === 'sys') {
    const words = excerpt(message.text, LONGEST);
    return html`<div class="msg sys"><span class="sys-text">${emojiHTML(words)}</span></div>`;
  }
  const isMine = isOwn(message);
  const classes = [
    'msg',
    isMine && 'mine',
    !faces && 'goes-on',
    isMine && isOnItsWay(message) && 'sending',
  ];
  return html`
    <div class="${classes.filter(Boolean).join(' ')}"${holdMessage(chat.id, message, index)}>
      ${faces && faceHTML(message, isMine, faces)}
      <div class="msg-col">
        ${!isMine && faces && chat.type === 'group' && html`<span class="sender">${senderName(message)}</span>`}
        ${contentHTML(message)}
        ${message.failed && retryButton(chat, message)}
      </div>
    </div>`;
}

export function isOwn({ mine, uid }: Message): boolean {
  return mine || sameUid(uid, 'me');
}

function isOnItsWay({ local }: Message): boolean {
  return Boolean(local) && API.isRemote();
}

function faceHTML(message: Message, isMine: boolean, faces: Faces): Markup {
  const { uid, name, avatar, photo } = message;
  const key = isMine ? `me|${name}` : [uid, name, avatar, photo].join('|');
  const known = faces.get(key);
  if (known) return known;
  const face = isMine
    ? html`<span class="av-btn" role="img" aria-label="我">${avatarHTML(ownFace(message))}</span>`
    : faceButton(message);
  faces.set(key, face);
  return face;
}

function ownFace({ name }: Message): Person {
  const { me } = Store.get();
  return name ? { ...me, name } : me;
}

function faceButton(message: Message): Markup {
  const face = avatarHTML(faceOf(message));
  // Nobody knows who wrote it, so there is no profile to open.
  if (!message.uid || message.uid === 'unknown') return face;
  return html`<button type="button" class="av-btn"${act('open-user', message.uid)} aria-label="${senderName(message)}">${face}</button>`;
}

/** As they were when they wrote; what the message does not say comes from the member's record. */
function faceOf({ uid, name, avatar, photo }: Message): Person {
  const known = Store.user(uid);
  const face = { ...known, uid, photo: photo || known.photo || '' };
  return name ? { ...face, name, avatar } : face;
}

export function senderName({ uid, name }: Message): string {
  return name || Store.user(uid).name || '用户';
}

function contentHTML(message: Message): Markup | null {
  const kind = kindOf(message);
  if (kind) return MEDIA[kind].draw(message);
  if (message.text) return bubble(message.text);
  return message.failed ? null : html`<div class="bubble muted">[暂不支持的消息]</div>`;
}

function retryButton(chat: Chat, { ts }: Message): Markup {
  return html`<button type="button" class="retry"${act('retry-msg')}${attr('data-chat', chat.id)}${attr('data-ts', ts)}>${icon('refresh')}未发送 · 重试</button>`;
}
