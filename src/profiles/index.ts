/** Members and what is between them (following, friends, blocking), and pages to read. */
import { G } from '../core/app';
import { pages } from '../shell/pages';
import { blockConfirm } from './block';
import { unfollowConfirm } from './follow';
import { renderTools } from './tools-page';

pages.tools = renderTools;

Object.assign(G, { unfollowConfirm, blockConfirm } satisfies Partial<typeof G>);
