import type { Markup } from '../core/html';
import type { Post } from '../core/records';
import { longList } from '../shell/long-list';
import { card } from './cards';

/** The cards of the community. */
export function feedCards(posts: readonly Post[]): Markup {
  return longList('feed', posts, (post) => post.id, card, 420, 'post');
}
