import { act } from '../core/markup/act';
import { attr, type Child, html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import type { Post } from '../core/records';
import { avatarHTML } from '../shell/members/avatar';
import { isFlowered, isLiked, isMine } from './post-state';

/** What a post was given: flowers, hearts, comments. */
export function givenFlowersHTML(post: Post): Markup | false {
  const { id, flowers = 0, flowerUsers = [] } = post;
  const names = flowerUsers.map((giver) => giver.name).filter(Boolean);
  if (names.length && isMine(post)) {
    const more = names.length > 3 ? ` 等 ${names.length} 位` : '';
    return html`
      <button type="button" class="flower-givers" ${act('flower-detail', id)}>
        <span class="fg-ico">❀</span><span>${names.slice(0, 3).join('、')}${more} · 共 ${flowers} 朵小花 · 点击查看全部</span>
      </button>`;
  }
  return (
    flowers > 0 &&
    html`<div class="flower-givers"><span class="fg-ico">❀</span><span>共收到 ${flowers} 朵小花</span></div>`
  );
}

const UNSEEN = html`<i class="like-dot"></i>`;

/** Only the author reads who likes a post. */
export function likersHTML(post: Post): Markup | false {
  const { id, likes, likeUsers = [] } = post;
  if (likes <= 0 || !isMine(post)) return false;
  const faces = likeUsers
    .slice(0, 3)
    .map((one) => html`<span class="like-av">${avatarHTML(one)}</span>`);
  return html`
    <button type="button" class="post-likes-row" ${act('post-likes', id)}>
      ${faces.length > 0 && html`<span class="like-stack">${faces}</span>`}
      <span>${likersText(likes, likeUsers)}</span>${hasUnseenLikes(post) && UNSEEN}
    </button>`;
}

function likersText(likes: number, [first]: NonNullable<Post['likeUsers']>): string {
  if (!first) return `查看 ${likes} 人赞过`;
  return `${first.name || '有人'}${likes > 1 ? ` 等 ${likes} 人` : ''}赞了你的帖子`;
}

function hasUnseenLikes(post: Post): boolean {
  return (post.likeUnread ?? 0) > 0 && isMine(post);
}

export function footHTML(post: Post): Markup {
  const { id, likes, flowers = 0, comments } = post;
  const tipped = isFlowered(post);
  const liked = isLiked(post);
  const button = (
    classes: string,
    marks: Markup,
    label: string,
    count: number,
    drawn: Child,
  ): Markup =>
    html`<button type="button" class="act${classes}" ${marks} aria-label="${label} ${count}">${drawn}<span>${count}</span></button>`;
  return html`
    <div class="post-foot">
      ${button(liked ? ' on' : '', html`${act('like', id)}${attr('aria-pressed', String(liked))}`, '喜欢', likes, html`${icon('heart')}${hasUnseenLikes(post) && UNSEEN}`)}
      ${button(tipped ? ' flower-act on' : ' flower-act', html`${act('tip-flower', id)}${attr('data-tipped', tipped && '1')}`, '送小花', flowers, html`<span class="flower-ico">❀</span>`)}
      ${button('', act('open-post', id), '评论', comments.length, icon('comment'))}
      <button type="button" class="act" ${act('share', id)}>${icon('share')}<span>分享</span></button>
    </div>`;
}
