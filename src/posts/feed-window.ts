import { esc, list, type Markup, trusted } from '../core/html';
import type { Post } from '../core/records';
import { repaintRows } from '../shell/render';
import { firstEndingBelow, scrollArea } from '../shell/scroll';
import { ui } from '../shell/ui';
import { card } from './cards';
import { communityFeedPosts } from './feed';

/**
 * Far from what the reader sees, cards are empty boxes of the same height: a thousand posts cost a phone
 * hardly more than a hundred. The first ones are always there for whoever jumps to the top. Shorter
 * feeds stand whole.
 */
const SHORT = 120;
const FIRST = 20;
const AROUND = 40;
/** The reader moves on by so many cards before others are filled. */
const STEP = 10;

/** Of the cards that have been on the screen, by post. */
const heights = new Map<string, number>();
const USUAL = 420;

/** Where the reader was when the cards were filled; known in short feeds too, since they grow. */
const reader = { id: '', at: 0 };

/** The cards of the community. */
export function feedCards(posts: readonly Post[]): Markup {
  const at = placeOfReader(posts);
  const isNear = (i: number): boolean => i < FIRST || Math.abs(i - at) <= AROUND;
  const isShort = posts.length <= SHORT;
  return list(
    'feed',
    posts,
    (post) => post.id,
    (post, i) => (isShort || isNear(i) ? card(post) : emptyCard(post.id)),
  );
}

function placeOfReader(posts: readonly Post[]): number {
  const at = posts.findIndex((post) => post.id === reader.id);
  return at < 0 ? reader.at : at;
}

function emptyCard(id: string): Markup {
  const height = heights.get(id) ?? USUAL;
  return trusted(
    `<article class="post far" data-id="${esc(id)}" style="height: ${height}px"></article>`,
  );
}

export function bindFeedWindow(): void {
  let isWaiting = false;
  const onScroll = (): void => {
    if (isWaiting || ui.view !== 'community') return;
    isWaiting = true;
    requestAnimationFrame(() => {
      isWaiting = false;
      followReader();
    });
  };
  document.addEventListener('scroll', onScroll, { capture: true, passive: true });
}

function followReader(): void {
  const area = scrollArea();
  const box = area?.querySelector('[data-list="feed"]');
  if (!area || !box) return;
  const { top, height } = area.getBoundingClientRect();
  const id = firstEndingBelow(box.children, top + height / 2)?.dataset.id;
  const posts = communityFeedPosts();
  const at = posts.findIndex((post) => post.id === id);
  if (!id || at < 0 || Math.abs(at - placeOfReader(posts)) < STEP) return;

  for (const one of box.querySelectorAll<HTMLElement>('.post:not(.far)')) {
    heights.set(one.dataset.id ?? '', one.getBoundingClientRect().height);
  }
  Object.assign(reader, { id, at });
  if (posts.length > SHORT) repaintRows(feedCards(posts));
}
