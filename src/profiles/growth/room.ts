import './growth.css';
import './levels/levels.css';
import './achievements/achievements.css';
import './flowers/flowers.css';
import './decoration/decoration.css';
import { addActions } from '../../core/act';
import { learnFriends } from '../../shell/followers';
import { addPages } from '../../shell/pages';
import { render } from '../../shell/render';
import { achievementActions } from './achievements/actions';
import { noteSeen, renderAchievements } from './achievements/page';
import { flowerActions } from './flowers/actions';
import { renderFlowers } from './flowers/page';
import { watchCheckin } from './levels/checkin-card';
import { renderLevel } from './levels/page';
import { MANNERS } from './manners';
import { stayCurrent } from './stay-current';

export { openAchDetail } from './achievements/detail';
export { openAchWall } from './achievements/wall';
export { closeDecoration, isDecorationOpen, openDecoration } from './decoration/panel';
export { openFlowerTip } from './flowers/tip';
export { openFlowers } from './flowers/wallet';

addActions(achievementActions);
addActions(flowerActions);

addPages({
  level: {
    ...MANNERS.level,
    draw: renderLevel,
    enter(left) {
      stayCurrent(left);
      watchCheckin(left);
    },
  },
  achievements: {
    ...MANNERS.achievements,
    draw: renderAchievements,
    seen: noteSeen,
    enter: stayCurrent,
  },
  flowers: {
    ...MANNERS.flowers,
    draw: renderFlowers,
    enter: () => void learnFriends().then(render),
  },
});
