import { G } from '../core/base/app';
import { addActions } from '../core/markup/act';
import { purgeLegacySelfPosts } from '../shell/members/identity-snapshots';
import { switchTab } from '../shell/page/navigate';
import { comingActions, comingPages, room } from '../shell/page/room';
import { addPages } from '../shell/state/pages';
import { ui } from '../shell/state/ui';
import { accountActions } from './actions';
import { resendMbtiLater } from './mbti-visibility';
import { readPerm, refreshNotifyDiag } from './notify-status';
import { loadPolicies } from './policy-texts';
import { doRegister } from './register';
import { doLogin } from './sign-in';
import { keepSignInDrafts } from './sign-in-form';
import { renderAuth } from './sign-in-page';

/** The texts of the policies wait so long (ms), until the first screen stands. */
const QUIET = 4000;

addActions(accountActions);

const submit = () => (ui.authMode === 'login' ? doLogin() : doRegister());

addPages({
  auth: {
    draw: renderAuth,
    hidesTabs: true,
    sends: { authName: submit, authAccount: submit, authPass: submit },
    keep: keepSignInDrafts,
    back: () => false,
  },
});

/** What members are shown once, read, set, apply for and end. */
const settings = room(() => import('./room'));

comingPages(settings, {
  tutorial: {
    hidesTabs: true,
    back() {
      switchTab('messages');
      return true;
    },
  },
  rules: { id: ({ rulesTab }) => rulesTab, hidesTabs: true },
  settings: { hidesTabs: true, opensAtTop: 'always' },
  verify: { hidesTabs: true },
});
comingActions(settings, [
  'forgot-pass',
  'logout',
  'clear-data',
  'copy-wechat',
  'replay-tutorial',
  'switch-ui',
  'feedback',
  'check-update',
  'open-web',
  'notify-perm',
  'verify',
]);

Object.assign(G, {
  purgeLegacySelfPosts,
  readPerm,
  refreshNotifyDiag,
} satisfies Partial<typeof G>);

resendMbtiLater();
setTimeout(() => void loadPolicies(), QUIET);
