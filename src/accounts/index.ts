import { G } from '../core/app';
import { pages } from '../shell/pages';
import { setGenderVisible } from './gender-visibility';
import { purgeLegacySelfPosts } from './identity-snapshots';
import { resendMbtiLater } from './mbti-visibility';
import { readPerm, refreshNotifyDiag } from './notify-status';
import { loadPolicies } from './policy-texts';
import { doRegister } from './register';
import { renderRules } from './rules-page';
import { renderSettings } from './settings-page';
import { doLogin } from './sign-in';
import { renderAuth } from './sign-in-page';
import { renderTutorial } from './tutorial-page';
import { renderVerify } from './verify-page';

/** By then the first screen stands. */
const QUIET = 4000;

pages.auth = renderAuth;
pages.tutorial = renderTutorial;
pages.settings = renderSettings;
pages.rules = renderRules;
pages.verify = renderVerify;

Object.assign(G, {
  doRegister,
  doLogin,
  purgeLegacySelfPosts,
  readPerm,
  refreshNotifyDiag,
  setGenderVisible,
} satisfies Partial<typeof G>);

resendMbtiLater();
setTimeout(loadPolicies, QUIET);
