import { API } from '../core/api';
import { sameUid } from '../core/base/identity';
import { ago } from '../core/base/time';
import { Store } from '../core/document/store';
import { act } from '../core/markup/act';
import { attr, html, type Markup } from '../core/markup/html';
import { mediaUrl } from '../core/markup/media-address';
import { richTextHTML } from '../core/markup/rich-text';
import { vBadge } from '../core/markup/verify-badge';
import type { Comment, Person, Post } from '../core/records';
import { avatarHTML } from '../shell/members/avatar';
import { held } from '../shell/page/hold';
import { ui } from '../shell/state/ui';
import { commentPicture } from './comment-picture';
import { isAnonymous, isMasked, MASK } from './post-state';

/** One comment. Its face and name lead to the member, a tap anywhere else answers it. `parent` is what it answers itself, if that stands. */
export function commentRowHTML(post: Post, comment: Comment, parent?: Comment): Markup {
  const { ts, text, replyTo } = comment;
  const replyName = comment.replyName || parent?.name;
  const isReply = Boolean(replyTo || replyName);
  const isAnswered = ui.replyTo?.ts === ts;
  // The server gives it another time, so nothing can name it yet.
  const isOnItsWay = comment.local && API.isRemote();
  const isHidden = isMasked(post, comment);
  const author: Person = isHidden ? MASK : authorOf(comment);
  const visits =
    !isHidden && comment.uid && comment.uid !== 'anon' && act('open-user', comment.uid);
  return html`
    <div class="cm-row${isReply && ' cm-sub'}${isAnswered && ' is-replying'}"${!isOnItsWay && replies(ts)}${text && held('comment', post.id, ts)}>
      ${
        visits
          ? html`<button type="button" class="post-av-tap"${visits} aria-label="${author.name} 的主页">${avatarHTML(author, 'mini')}</button>`
          : html`<span class="post-av-tap">${avatarHTML(author, 'mini')}</span>`
      }
      <div class="cm-main">
        <div class="cm-name">
          <span${visits}>${author.name}</span>
          ${author.v && vBadge('mini-v', author.vType, author.vSub)}
          ${!isAnonymous(post) && sameUid(post.uid, comment.uid) && html`<em class="cm-owner">帖主</em>`}
        </div>
        ${isReply && html`<div class="cm-to">回复 <b>${replyName ? `@${replyName}` : '该评论'}</b></div>`}
        ${picturesHTML(comment)}
        ${text && html`<div class="comment-text">${richTextHTML(text)}</div>`}
        <div class="cm-foot"><span>${ago(ts)}</span>${!isOnItsWay && buttonsHTML(post, comment)}</div>
      </div>
    </div>`;
}

function replies(ts: number): Markup {
  return html`${act('reply-comment')}${attr('data-ts', ts)}`;
}

function buttonsHTML(post: Post, { uid, ts }: Comment): Markup {
  const [action, label] = sameUid(uid, 'me')
    ? (['del-comment', '删除'] as const)
    : (['report-comment', '举报'] as const);
  return html`
    <button type="button"${replies(ts)}>回复</button>
    <button type="button"${act(action, post.id)}${attr('data-ts', ts)}>${label}</button>`;
}

/** As they were when they wrote. What the comment does not say comes from the member's record. */
function authorOf(comment: Comment): Person {
  const { uid } = comment;
  const known: Person = (sameUid(uid, 'me') ? Store.get().me : uid && Store.knownUser(uid)) || {};
  const author: Person = {
    name: comment.name || known.name || '同好',
    photo: comment.photo || known.photo || '',
    v: Boolean(comment.v || known.v),
    vType: comment.vType || known.vType || 'blue',
    vSub: comment.vSub || known.vSub || '',
  };
  const { avatar = known.avatar } = comment;
  // Levels rise: those of today count.
  const { lv = comment.lv, level = comment.level, xp = comment.xp, frame, title } = known;
  return Object.assign(author, { uid, avatar, lv, level, xp, frame, title });
}

function picturesHTML({ image, images }: Comment): Markup | false {
  const addresses = images?.length ? images.slice(0, 3) : image ? [image] : [];
  return (
    addresses.length > 0 &&
    html`
      <div class="cm-pics">
        ${addresses.map((address) => html`<button type="button" class="cm-pic is-loading"${act('view-photo', mediaUrl(address))}>${commentPicture(address, '评论图片')}</button>`)}
      </div>`
  );
}
