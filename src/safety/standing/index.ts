/** How an account stands with the community, and what the community does against abuse. */
import { comingActions, comingPages, room } from '../../shell/room';
import { MANNERS } from './manners';

const standing = room(() => import('./room'));

comingPages(standing, MANNERS);
comingActions(standing, ['security']);
