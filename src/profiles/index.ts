/** Members and what is between them (following, friends, blocking), and pages to read. */
import { addActions } from '../core/act';
import { G } from '../core/app';
import { addPages } from '../shell/pages';
import { comingPages } from '../shell/room';
import { members, profileActions } from './actions';
import { infoActions } from './actions-info';
import { relationActions } from './actions-relation';
import { blockConfirm } from './block';
import { unfollowConfirm } from './follow';
import { MANNERS } from './manners';
import { renderTools } from './tools-page';

addActions(profileActions);
addActions(relationActions);
addActions(infoActions);

comingPages(members, MANNERS);
addPages({ tools: { draw: renderTools, hidesTabs: true } });

Object.assign(G, { unfollowConfirm, blockConfirm } satisfies Partial<typeof G>);
