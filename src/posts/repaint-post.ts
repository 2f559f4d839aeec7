import { Store } from '../core/document/store';
import { list } from '../core/markup/html';
import { render, repaintItems } from '../shell/page/render';
import { card } from './cards';

/** Shows the newest state of one post wherever its card stands, beside a playing video too. */
export function repaintPost(postId: string): void {
  const post = Store.findPost(postId);
  if (!post || !repaintItems(list('feed', [post], ({ id }) => id, card))) render();
}
