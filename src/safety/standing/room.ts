import '../tones.css';
import './standing.css';
import './governance.css';
import './appeal/appeal.css';
import { addActions } from '../../core/markup/act';
import { renderQuietly } from '../../shell/page/render';
import { addPages, pages } from '../../shell/state/pages';
import { standingActions } from './actions';
import { renderClean } from './governance-page';
import { startSecurityLiveStatsPoll } from './live-stats';
import { ownSecurity, renderSecurity } from './page';
import { followScore } from './score-rise';

addActions(standingActions);

addPages({
  security: {
    draw: renderSecurity,
    painted: (isNew) => followScore(ownSecurity().score, isNew),
    enter: startSecurityLiveStatsPoll,
  },
  clean: { draw: renderClean, enter: startSecurityLiveStatsPoll },
});

pages.patchSecurity = renderQuietly;
