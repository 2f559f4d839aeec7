/** Settings, applications, the policies and the first walk: fetched when somebody goes there. */
import './tutorial.css';
import './policies.css';
import './settings.css';
import './verify.css';
import { addActions } from '../core/markup/act';
import { addPages } from '../shell/state/pages';
import { setWords } from '../shell/words/words';
import { settingsActions } from './actions-settings';
import { renderRules, showChosenPolicy } from './rules-page';
import { renderSettings } from './settings-page';
import { renderTutorial } from './tutorial-page';
import { fillApplication, LINK, REASON } from './verify';
import { renderVerify } from './verify-page';

addActions(settingsActions);

addPages({
  tutorial: renderTutorial,
  rules: { draw: renderRules, painted: showChosenPolicy },
  settings: renderSettings,
  verify: {
    draw: renderVerify,
    painted: fillApplication,
    typed: {
      verifyReason: (words) => setWords(REASON, words),
      verifyLink: (words) => setWords(LINK, words),
    },
  },
});
