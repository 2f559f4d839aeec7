import './hub.css';
import './about.css';
import './tools.css';
import './welfare/welfare.css';
import './thanks/thanks.css';
import { addActions } from '../core/markup/act';
import { addPages } from '../shell/state/pages';
import { renderAbout } from './about-page';
import { renderActivity } from './hub-page';
import { toolActions } from './open-tool';
import { thanksActions } from './thanks/actions';
import { renderFinale } from './thanks/finale-page';
import { endMusicWith, startThanksBgm } from './thanks/music';
import { renderThanks } from './thanks/page';
import { renderTools } from './tools-page';
import { welfareActions } from './welfare/actions';
import { loadInvitation } from './welfare/invitation';
import { renderSupport } from './welfare/page';

addActions(toolActions);
addActions(thanksActions);
addActions(welfareActions);

addPages({
  activity: renderActivity,
  support: { draw: renderSupport, painted: loadInvitation },
  thanks: { draw: renderThanks, painted: startThanksBgm, enter: endMusicWith },
  finale: renderFinale,
  tools: renderTools,
  about: renderAbout,
});
