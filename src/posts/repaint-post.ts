import { Store } from '../core/document/store';
import { list } from '../core/markup/html';
import { render, repaintItems } from '../shell/page/render';
import { card } from './cards';

/** Shows the newest state of one post wherever its card stands, beside a playing video too. */
export function repaintPost(postId: string): void {
  if (!repaintCard(postId)) render();
}

/** False when the page shows no card of this post. */
export function repaintCard(postId: string): boolean {
  const post = Store.findPost(postId);
  return post !== null && repaintItems(list('feed', [post], ({ id }) => id, card));
}
