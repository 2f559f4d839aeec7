import { G } from '../core/base/app';
import { Store } from '../core/document/store';
import type { ActionTable } from '../core/markup/act';
import { render } from '../shell/page/render';
import { copyText } from '../shell/phone/copy';
import { ui } from '../shell/state/ui';
import { enterGuestMode } from './guest-mode';
import { doRegister } from './register';
import { chooseRules, openRules } from './rules';
import { doLogin } from './sign-in';

/** The way in, and what is read before. */
export const accountActions = {
  'auth-mode': { run: (mode) => switchForm(mode) },
  'do-register': { run: () => doRegister() },
  'do-login': { run: () => doLogin() },
  'guest-mode': { run: () => enterGuestMode() },
  'guest-login': { run: () => G.askLogin?.('登录后继续'), guest: true },
  'copy-code': { run: () => copyText(Store.get().me.code) },
  rules: { run: (tab) => openRules(tab) },
  'rules-tab': { run: (tab) => chooseRules(tab) },
} satisfies ActionTable;

/** What was typed stays: each repaint keeps it. */
function switchForm(mode: string | null): void {
  ui.authMode = mode === 'login' ? 'login' : 'register';
  render();
}

type Table = typeof accountActions;
declare module '../core/markup/act' {
  interface ActionRegistry extends Table {}
}
