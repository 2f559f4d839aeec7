import { Store } from '../core/document/store';
import { act } from '../core/markup/act';
import { html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import type { Person, Post } from '../core/records';
import { AVATARS } from '../core/rules/vocabulary';
import { avatarHTML } from '../shell/members/avatar';
import { nameTag, titleTag } from '../shell/members/member-tags';
import { isAnonymous, isMine } from './post-state';

/** The head of a post: face, name and marks, and the menu. Who writes anonymously cannot be visited. */
export function authorHTML(post: Post, clickable: boolean, timeLine: Markup): Markup {
  const { id, uid } = post;
  const visits = !isAnonymous(post) && act('open-user', uid);
  const author = visits ? withOwnRecord(post) : post;
  return html`
    <header class="post-head" ${clickable && visits}>
      ${visits ? html`<button type="button" class="post-av-tap" ${visits} aria-label="${author.name} 的主页">${avatarHTML(author)}</button>` : NOBODY}
      <div class="post-user">
        <div class="post-name" ${visits}><span>${author.name}</span>${nameTag(post)}${titleTag(author)}</div>
        <div class="post-time">${timeLine}</div>
      </div>
      <button type="button" class="post-more" ${act('post-more', id)} aria-label="更多">${icon('more')}</button>
    </header>`;
}

const [from, to] = AVATARS.at(-1) ?? [];
const NOBODY = html`<span class="avatar" style="--a: ${from}; --b: ${to}">匿</span>`;

/** The post keeps the author as they were when they wrote. Level and decoration are those of today. */
function withOwnRecord(post: Post): Person {
  const author: Person = { ...post };
  const {
    name = '',
    lv,
    level,
    xp,
    frame,
    title,
  } = isMine(post) ? Store.get().me : Store.user(post.uid);
  author.name ||= name;
  if (lv !== undefined) author.lv = lv;
  if (level !== undefined) author.level = level;
  if (xp !== undefined) author.xp = xp;
  if (frame) author.frame = frame;
  if (title) author.title = title;
  return author;
}
