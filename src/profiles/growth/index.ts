/** What members earn: levels, achievements, flowers, birthdays, frames and titles. Fetched when idle. */
import { G } from '../../core/base/app';
import { Store } from '../../core/document/store';
import { comingActions, comingPages, inRoom, room } from '../../shell/page/room';

/**
 * The import sits inside a function, so loading this module does not by itself load the pages.
 */
const growth = room(() => import('./room'));

// The names must match the five that room.ts hands to addPages.
comingPages(growth, {
  level: { hidesTabs: true },
  achievements: { hidesTabs: true },
  flowers: { hidesTabs: true },
  birthday: { hidesTabs: true },
  birthdayZone: { hidesTabs: true, opensAtTop: 'entered' },
});
comingActions(growth, [
  'level',
  'achievements',
  'ach-detail',
  'ach-wall',
  'flowers',
  'tip-flower',
  'open-frames',
  'birthday',
  'open-birthday',
  'birthday-zone',
  'birthday-greet',
  'birthday-contact',
]);

// Both keys are deleted rather than blanked, then the account is saved.
G.clearDecor = () => {
  const { me } = Store.get();
  delete me.frame;
  delete me.title;
  Store.save();
};
// Before the room is there, close does nothing and isOpen answers false, because both read
// growth.here directly; open goes through inRoom.
G.Frames = {
  open: (tab) => inRoom(growth, ({ openDecoration }) => openDecoration(tab)),
  close: () => growth.here?.closeDecoration(),
  isOpen: () => growth.here?.isDecorationOpen() ?? false,
  get ready() {
    return growth.here !== null;
  },
};
