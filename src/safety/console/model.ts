import { API } from '../../core/api';
import { readStored } from '../../core/base/storage';
import { Store } from '../../core/document/store';
import type { Report, User } from '../../core/records';
import { ui } from '../../shell/state/ui';
import { type Account, type Overview, readListenReports } from './overview';

/** Reports from the radio that wait on this phone for a server. */
const LISTEN_REPORTS = 'qnl.sv.listen.reports';

/** What the console draws. */
export interface ConsoleModel extends Overview {
  remote: boolean;
}

export function adminModel(): ConsoleModel {
  if (ui.adminCache && API.isRemote()) return { ...ui.adminCache, remote: true };
  const { me, users, posts, reports } = Store.get();
  const postsBy = new Map<string, number>();
  for (const { uid } of posts) postsBy.set(uid, (postsBy.get(uid) ?? 0) + 1);
  const account = (uid: string, user: User): Account => ({
    ...user,
    uid,
    mute: (user.muteUntil ?? 0) > Date.now(),
    posts: postsBy.get(uid) ?? 0,
  });
  const done = reports.filter(({ status }) => status === 'done').length;
  return {
    open: reports.length - done,
    done,
    posts: posts.length,
    users: [
      account('me', { ...me, name: me.name || '我' }),
      ...Object.entries(users).map(([uid, user]) => account(uid, user)),
    ],
    reports,
    listenReports: readListenReports(readStored(LISTEN_REPORTS)),
    listenQueue: [],
    listenIndex: 0,
    remote: false,
  };
}

export function adminReports(): readonly Report[] {
  return API.isRemote() ? (ui.adminCache?.reports ?? []) : Store.get().reports;
}

/** What a card of the list is called by its buttons. */
export function keyOf(report: Report, position: number): string {
  return report.id || String(position);
}
