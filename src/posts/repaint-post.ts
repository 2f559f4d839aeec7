import { Store } from '../core/store';
import { render, repaintItems } from '../shell/render';
import { cards } from './cards';

/** Shows the newest state of one post wherever its card stands, beside a playing video too. */
export function repaintPost(postId: string): void {
  const post = Store.findPost(postId);
  if (!post || !repaintItems(cards([post]))) render();
}
