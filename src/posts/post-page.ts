import { Store } from '../core/document/store';
import { act } from '../core/markup/act';
import { html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { navBar } from '../shell/frame/nav-bar';
import { failedHTML } from '../shell/page/source';
import { ui } from '../shell/state/ui';
import { LINKED_POST, linkedPostState } from '../shell/sync/linked-post';
import { commentBarHTML } from './comment-bar';
import { commentList } from './comment-list';
import { POSTS_COMING } from './community-page';
import { postHTML } from './post-card';

/** A post with all its comments. */
export function renderPostDetail(): Markup {
  const post = Store.findPost(ui.postId);
  if (!post) {
    return html`
      <div class="page">
        ${navBar('')}
        ${missingHTML()}
      </div>`;
  }
  const more = html`<button type="button" class="icon-btn"${act('post-more', post.id)} aria-label="更多">${icon('more')}</button>`;
  return html`
    <div class="page">
      ${navBar('帖子详情', more, `${post.comments.length} 条评论`)}
      <div class="scroll">
        ${postHTML(post, { full: true, clickable: true, comments: commentList(post) })}
        <div class="cm-end"></div>
      </div>
      ${commentBarHTML()}
    </div>`;
}

function missingHTML(): Markup {
  const state = linkedPostState(ui.postId);
  if (state === 'coming') return POSTS_COMING;
  if (state === 'failed') return failedHTML(LINKED_POST, '帖子没有加载出来');
  return html`<div class="empty">${icon('comment')}帖子不存在或已被删除</div>`;
}
