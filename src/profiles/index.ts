/** Members and what is between them: following, friends, blocking. */
import { G } from '../core/app';
import { blockConfirm } from './block';
import { unfollowConfirm } from './follow';

Object.assign(G, { unfollowConfirm, blockConfirm } satisfies Partial<typeof G>);
