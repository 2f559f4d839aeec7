import type { Markup } from '../core/html';
import type { Post } from '../core/records';
import { longList } from '../shell/long-list';
import { repaintRows } from '../shell/render';
import { ui } from '../shell/ui';
import { card } from './cards';
import { communityFeedPosts } from './feed';

/** Fill the tallest phone. A start has enough to do: the others follow when these are on the screen. */
const FIRST = 6;

let areFirstShown = false;

/** The cards of the community. */
export function feedCards(posts: readonly Post[]): Markup {
  const shown = areFirstShown ? posts : posts.slice(0, FIRST);
  return longList('feed', shown, (post) => post.id, card, 420, 'post');
}

/** For a community that has just been painted. */
export function bringOtherCards(): void {
  if (areFirstShown || !communityFeedPosts().length) return;
  requestAnimationFrame(() =>
    setTimeout(() => {
      if (areFirstShown) return;
      areFirstShown = true;
      if (ui.view === 'community') repaintRows(feedCards(communityFeedPosts()));
    }),
  );
}
