import { OFFICIAL_WECHAT } from '../core/base/settings';
import type { ActionTable } from '../core/markup/act';
import { toast } from '../shell/frame/toast';
import { checkUpdate } from '../shell/news/update';
import { copyText } from '../shell/phone/copy';
import { changePassword } from './change-password';
import { askToClearData } from './clear-data';
import { askForFeedback } from './feedback';
import { forgotPass } from './forgotten-password';
import { toggleMbti } from './mbti-visibility';
import { chooseMessageSound } from './message-sounds';
import { askForPermission, checkNotices, sendTestNotice, toggleNotify } from './notify-actions';
import { askToOpenSite } from './official-site';
import { askToDeleteAccount, askToSignOut } from './sign-out';
import { switchTheme } from './switch-theme';
import {
  toggleAchievementTimes,
  toggleBackgroundPlay,
  toggleButtonSound,
  toggleTapSound,
} from './switches';
import { nextStep, previousStep, replayTutorial, skipTutorial } from './tutorial';
import { askToRevoke, chooseVerifySub, chooseVerifyType, openVerify, submitVerify } from './verify';

/** The first walk, and what members set, apply for and end. */
export const settingsActions = {
  'tut-prev': { run: () => previousStep() },
  'tut-next': { run: () => nextStep() },
  'tut-skip': { run: () => skipTutorial() },
  'forgot-pass': { run: () => forgotPass() },
  logout: { run: () => askToSignOut() },
  'copy-wechat': { run: () => copyText(OFFICIAL_WECHAT, '微信号已复制') },
  'replay-tutorial': { run: () => replayTutorial() },
  'switch-ui': { run: () => switchTheme() },
  'toggle-sfx': { run: () => toggleTapSound() },
  'toggle-sound': { run: () => toggleButtonSound() },
  'msg-sound': { run: () => chooseMessageSound() },
  'toggle-audio-bg': { run: () => toggleBackgroundPlay() },
  'toggle-notify': { run: () => toggleNotify() },
  'notify-perm': { run: () => askForPermission() },
  'notify-diag': { run: () => checkNotices() },
  'notify-test': { run: () => sendTestNotice() },
  'change-pass': { run: () => changePassword() },
  'toggle-ach-time': { run: () => toggleAchievementTimes() },
  'toggle-mbti-show': { run: () => toggleMbti() },
  feedback: { run: () => askForFeedback() },
  'check-update': { run: () => searchUpdate() },
  'open-web': { run: () => askToOpenSite() },
  'delete-account': { run: () => askToDeleteAccount() },
  'clear-data': { run: () => askToClearData() },
  verify: { run: () => openVerify() },
  'verify-type': { run: (type) => chooseVerifyType(type) },
  'verify-sub': { run: (sub) => chooseVerifySub(sub) },
  'do-verify': { run: () => submitVerify() },
  'revoke-verify': { run: () => askToRevoke() },
} satisfies ActionTable;

function searchUpdate(): void {
  toast('正在检测新版本…');
  void checkUpdate({ force: true, manual: true });
}

type Table = typeof settingsActions;
declare module '../core/markup/act' {
  interface ActionRegistry extends Table {}
}
