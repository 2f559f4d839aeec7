/*
 * Puts the growth pages to work as a side effect of being loaded: the styles come in, the actions
 * are registered, and each page name gets its drawing function and what runs on entering. index.ts
 * imports it on demand and reaches the three decoration functions through the room, so they have
 * to stay exported here.
 */
import './growth.css';
import './levels/levels.css';
import './achievements/achievements.css';
import './flowers/flowers.css';
import './decoration/decoration.css';
import './birthday/birthday.css';
import { addActions } from '../../core/markup/act';
import { render } from '../../shell/page/render';
import { addPages } from '../../shell/state/pages';
import { learnFriends } from '../../shell/sync/followers';
import { onNewDay } from '../../shell/sync/new-day';
import { achievementActions } from './achievements/actions';
import { noteSeen, renderAchievements } from './achievements/page';
import { growthActions } from './actions';
import { birthdayActions } from './birthday/actions';
import { noteLetter } from './birthday/capsule';
import { renderBirthday } from './birthday/page';
import { noteWish } from './birthday/wish-form';
import { loadBirthdayZone } from './birthday/zone';
import { renderBirthdayZone } from './birthday/zone-page';
import { flowerActions } from './flowers/actions';
import { renderFlowers } from './flowers/page';
import { refreshFlowers } from './flowers/wallet';
import { watchCheckin } from './levels/checkin-card';
import { renderLevel } from './levels/page';
import { stayCurrent } from './stay-current';

export { closeDecoration, isDecorationOpen, openDecoration } from './decoration/panel';

addActions(growthActions);
addActions(achievementActions);
addActions(flowerActions);
addActions(birthdayActions);

// The keys are the page names that index.ts announces, and a page added here needs its entry there
// too.
addPages({
  level: {
    draw: renderLevel,
    // Both get the signal of leaving: one stops refreshing with it, the other forgets how the day
    // began.
    enter(left) {
      stayCurrent(left);
      watchCheckin(left);
    },
  },
  achievements: { draw: renderAchievements, seen: noteSeen, enter: stayCurrent },
  flowers: {
    draw: renderFlowers,
    // The page is drawn without waiting for the friends and drawn again once they are known.
    enter(left) {
      void learnFriends().then(render);
      onNewDay(refreshFlowers, left);
    },
  },
  birthday: renderBirthday,
  birthdayZone: {
    draw: renderBirthdayZone,
    // The zone is loaded again when the day changes, for as long as the page is open.
    enter: (left) => onNewDay(loadBirthdayZone, left),
    typed: { bdayWishInput: noteWish, bdaySelfNote: noteLetter },
  },
});
