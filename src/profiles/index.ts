/** Members and what is between them: following, friends, blocking. */

import { sameUid } from '../core/base/identity';
import { Store } from '../core/document/store';
import { addActions } from '../core/markup/act';
import type { User } from '../core/records';
import { comingActions, comingPages, room } from '../shell/page/room';
import type { Bars } from '../shell/state/pages';
import { ui } from '../shell/state/ui';
import { relationActions } from './actions-relation';

addActions(relationActions);

/** The pages of members, and what leads to them. */
const members = room(() => import('./room'));

comingPages(members, {
  profile: { headUnderBar: true, bars: () => barsOver(Store.get().me) },
  userProfile: {
    id: ({ profileUid }) => profileUid,
    hidesTabs: true,
    headUnderBar: true,
    opensAtTop: 'entered',
    bars: () => barsOver(sameUid(ui.profileUid, 'me') ? Store.get().me : Store.user(ui.profileUid)),
  },
  following: { hidesTabs: true, opensAtTop: 'entered' },
  friends: { hidesTabs: true, opensAtTop: 'entered' },
  editProfile: { hidesTabs: true, opensAtTop: 'entered' },
});
comingActions(members, ['open-user', 'following', 'edit-profile', 'xp-detail', 'lv-display']);

/** The phone's own bar goes on into the head. */
function barsOver({ bgImg }: User): Bars {
  return { status: bgImg ? '#16233D' : '#2F6BFF', darkIcons: false, foot: '#FFFFFF' };
}
