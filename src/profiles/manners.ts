import { sameUid } from '../core/identity';
import type { User } from '../core/records';
import { Store } from '../core/store';
import type { Bars, Page } from '../shell/pages';
import { ui } from '../shell/ui';
import type { View } from '../shell/views';

/** How the pages of members behave, also while they are still being fetched. */
export const MANNERS = {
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
} satisfies Partial<Record<View, Omit<Page, 'draw' | 'enter'>>>;

/** The phone's own bar goes on into the head. */
function barsOver({ bgImg }: User): Bars {
  return { status: bgImg ? '#16233D' : '#2F6BFF', darkIcons: false, foot: '#FFFFFF' };
}
