/** Members and what is between them: following, friends, blocking. */
import { addActions } from '../core/act';
import { G } from '../core/app';
import { comingActions, comingPages, room } from '../shell/room';
import { relationActions } from './actions-relation';
import { blockConfirm } from './block';
import { unfollowConfirm } from './follow';
import { MANNERS } from './manners';

addActions(relationActions);

/** The pages of members, and what leads to them. */
const members = room(() => import('./room'));

comingPages(members, MANNERS);
comingActions(members, ['open-user', 'following', 'edit-profile', 'xp-detail', 'lv-display']);

Object.assign(G, { unfollowConfirm, blockConfirm } satisfies Partial<typeof G>);
