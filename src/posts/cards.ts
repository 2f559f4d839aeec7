import type { Markup } from '../core/markup/html';
import type { Post } from '../core/records';
import { longList } from '../shell/page/long-list';
import { postHTML } from './post-card';

/**
 * The cards of a page, one below the other. They stand in an element of their own:
 *
 *   html`<div class="post-gap" data-list="feed">${cards(posts)}</div>`
 */
export function cards(posts: readonly Post[]): Markup {
  return longList('feed', posts, (post) => post.id, card, 445, 'post');
}

export function card(post: Post): Markup {
  return postHTML(post, { clickable: true });
}
