/** The protection of minors: what it closes is closed from the first moment, all else is fetched. */
import { G } from '../../core/base/app';
import { NOTHING } from '../../core/markup/html';
import { comingActions, comingPages, inRoom, room } from '../../shell/page/room';
import { guarded, isProtected, minorBlocked } from './gate';
import { protection } from './record';
import { followOtherPages, sync, syncNewcomer } from './sync';

const FIRST_LOOK = 420;

const zone = room(() => import('./room'), { isRare: true });

comingPages(zone, { minor: { hidesTabs: true, opensAtTop: 'always' } });
comingActions(zone, ['minor-zone', 'copy-qq', 'copy-wx']);

/** Only who is protected sees the strip, so nobody else waits for it. */
function apply(): void {
  syncNewcomer();
  document.body.classList.toggle('minor-mode', isProtected());
  if (zone.here) zone.here.showStrip();
  else if (isProtected()) zone.fetch().then(apply, () => {});
}

G.Minor = {
  on: isProtected,
  isOn: isProtected,
  state: protection.get,
  guarded,
  apply,
  sync: () => void sync(),
  page: () => zone.here?.renderZone() ?? NOTHING,
  toggle: () => inRoom(zone, ({ toggle }) => toggle()),
  exit: () => inRoom(zone, ({ exit }) => exit()),
  change: () => inRoom(zone, ({ changePin }) => changePin()),
  appeal: () => inRoom(zone, ({ appeal }) => appeal()),
  forcedNotice: () => inRoom(zone, ({ forcedNotice }) => forcedNotice()),
};
G.minorBlocked = minorBlocked;

followOtherPages();
// A phone without a network may wait long for its first page.
setTimeout(apply, FIRST_LOOK);
