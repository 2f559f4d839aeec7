import { act } from '../core/act';
import { html, type Markup } from '../core/html';
import { icon } from '../core/icons';
import { Store } from '../core/store';
import { ui } from '../shell/ui';
import { commentBarHTML } from './comment-bar';
import { commentList } from './comment-list';
import { postHTML } from './post-card';

/** A post with all its comments. */
export function renderPostDetail(): Markup {
  const post = Store.findPost(ui.postId);
  if (!post) {
    return html`
      <div class="page">
        <header class="nav">${BACK}<div class="nav-mid"></div></header>
        <div class="empty">${icon('comment')}帖子不存在或已被删除</div>
      </div>`;
  }
  return html`
    <div class="page">
      <header class="nav">
        ${BACK}
        <div class="nav-mid">
          <div class="nav-title">帖子详情</div><span class="nav-sub">${post.comments.length} 条评论</span>
        </div>
        <button type="button" class="icon-btn"${act('post-more', post.id)} aria-label="更多">${icon('more')}</button>
      </header>
      <div class="scroll">
        ${postHTML(post, { full: true, clickable: true, comments: commentList(post) })}
        <div class="cm-end"></div>
      </div>
      ${commentBarHTML()}
    </div>`;
}

const BACK = html`<button type="button" class="icon-btn"${act('go-back')} aria-label="返回">${icon('back')}</button>`;
