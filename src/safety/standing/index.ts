/** How an account stands with the community, and what the community does against abuse. */
import { comingActions, comingPages, room } from '../../shell/page/room';

const standing = room(() => import('./room'), { isRare: true });

comingPages(standing, {
  security: { hidesTabs: true, opensAtTop: 'entered' },
  clean: { hidesTabs: true, opensAtTop: 'entered' },
});
comingActions(standing, ['security']);
