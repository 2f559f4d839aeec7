import { postCount } from '../growth';
import { briefOf, REPORT_LABELS } from '../member-replies';
import { accusedOf } from '../operator';
import type { Member } from '../records';
import type { World } from '../world';

/** Everything that the console shows at once, newest first. */
export function overviewOf(world: World) {
  const open = world.reports.filter(({ status }) => status !== 'done').length;
  return {
    open,
    done: world.reports.length - open,
    posts: world.posts.length,
    users: [...world.members.values()].map((member) => accountRow(world, member)),
    reports: world.reports
      .map((report) => ({
        ...report,
        byName: world.members.get(report.byUid)?.name ?? '',
        typeLabel: labelOf(report.type),
        targetUid: accusedOf(world, report),
      }))
      .reverse(),
    listenReports: [...world.radio.reports].reverse(),
    listenQueue: world.radio.queue,
    listenIndex: world.radio.index,
  };
}

export function labelOf(type: string): string {
  return REPORT_LABELS[type] ?? (type.startsWith('appeal') ? '处罚申诉' : '内容');
}

export function accountRow(world: World, member: Member) {
  const { minor, banned, muteUntil, securityEmail } = member;
  return {
    ...briefOf(world, member),
    banned,
    mute: muteUntil > world.now(),
    mutedUntil: muteUntil,
    minor: minor.on,
    minorSince: minor.forcedAt || minor.since,
    minorPwdSet: minor.pwd !== '',
    securityEmail,
    posts: postCount(world, member),
  };
}
