import './growth.css';
import './levels/levels.css';
import { addPages } from '../../shell/pages';
import { watchCheckin } from './levels/checkin-card';
import { renderLevel } from './levels/page';
import { MANNERS } from './manners';
import { stayCurrent } from './stay-current';

addPages({
  level: {
    ...MANNERS.level,
    draw: renderLevel,
    enter(left) {
      stayCurrent(left);
      watchCheckin(left);
    },
  },
});
