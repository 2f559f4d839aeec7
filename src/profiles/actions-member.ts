import { idMap } from '../core/base/id-map';
import type { ActionTable } from '../core/markup/act';
import { render } from '../shell/page/render';
import { ui } from '../shell/state/ui';
import { explainCredit } from './credit';
import { openFollowing } from './following-page';
import { showLevel } from './level-dialog';
import { openMemberMenu } from './member-menu';
import { openMember } from './open-member';
import { showXpLog } from './xp-log';

/** What stands on the pages of members and on the lists that lead there. */
export const memberActions = {
  'open-user': { run: (uid) => openMember(uid) },
  'user-more': { run: (uid) => uid && openMemberMenu(uid) },
  'level-info': { run: (uid) => void (uid && showLevel(uid)) },
  'credit-info': { run: (_, card) => explainCredit(card?.dataset.score) },
  'dismiss-low-score': { run: (uid) => dismissLowScore(uid ?? '') },
  following: { run: () => openFollowing() },
  'follow-mode': { run: (mode) => showFollowMode(mode) },
  'xp-detail': { run: () => showXpLog() },
} satisfies ActionTable;

/** Hides the warning about a low score until the app starts anew. */
function dismissLowScore(uid: string): void {
  ui.profileLowDismissed = idMap({ ...ui.profileLowDismissed, [uid]: true });
  render();
}

function showFollowMode(mode: string | null): void {
  ui.followMode = mode === 'followers' ? 'followers' : 'following';
  render();
}

type Table = typeof memberActions;
declare module '../core/markup/act' {
  interface ActionRegistry extends Table {}
}
