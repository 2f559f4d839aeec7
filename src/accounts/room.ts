/** Settings and applications: fetched when somebody goes there. */
import './verify.css';
import { addActions } from '../core/act';
import { addPages } from '../shell/pages';
import { settingsActions } from './actions-settings';
import { renderSettings } from './settings-page';
import { renderVerify } from './verify-page';

addActions(settingsActions);

addPages({
  settings: renderSettings,
  verify: renderVerify,
});
