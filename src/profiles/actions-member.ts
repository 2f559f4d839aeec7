import type { ActionTable } from '../core/act';
import { idMap } from '../core/id-map';
import { render } from '../shell/render';
import { ui } from '../shell/ui';
import { explainCredit } from './credit';
import { showLevel } from './level-dialog';
import { openMemberMenu } from './member-menu';

/** What stands on the pages of members and on the lists that lead there. */
export const memberActions = {
  'user-more': { run: (uid) => uid && openMemberMenu(uid) },
  'level-info': { run: (uid) => void (uid && showLevel(uid)) },
  'credit-info': { run: (_, card) => explainCredit(card?.dataset.score) },
  'dismiss-low-score': { run: (uid) => dismissLowScore(uid ?? '') },
  'follow-mode': { run: (mode) => showFollowMode(mode) },
} satisfies ActionTable;

/** Until the app starts anew. */
function dismissLowScore(uid: string): void {
  ui.profileLowDismissed = idMap({ ...ui.profileLowDismissed, [uid]: true });
  render();
}

function showFollowMode(mode: string | null): void {
  ui.followMode = mode === 'followers' ? 'followers' : 'following';
  render();
}

type Table = typeof memberActions;
declare module '../core/act' {
  interface ActionRegistry extends Table {}
}
