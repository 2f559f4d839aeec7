/*
 * Ties the action names carried by buttons to what they do around account standing: open a page,
 * start an appeal or show a record dialog. The keys also feed the shared action registry as types.
 * Opening the security page paints first and asks the server afterwards.
 */
import { API } from '../../core/api';
import type { ActionTable } from '../../core/markup/act';
import { readAccount } from '../../core/readers/read-account';
import { sameAccount } from '../../core/server/connection';
import { closeOverlay } from '../../shell/frame/overlay';
import { toast } from '../../shell/frame/toast';
import { go } from '../../shell/page/navigate';
import { render } from '../../shell/page/render';
import { ui } from '../../shell/state/ui';
import { applyMe } from '../../shell/sync/account';
import { securityAppealStart } from './appeal/start';
import { securityFlowDialog, securityPunishDialog, securityReportsDialog } from './record-dialogs';
import { askForSecurityEmail } from './security-email';

export const standingActions = {
  security: { run: () => void openSecurity() },
  'clean-page': { run: () => go('clean'), guest: true },
  'security-appeal': { run: (kind) => startAppeal(kind || 'auto') },
  'security-flow': { run: () => securityFlowDialog() },
  'security-punish': { run: () => securityPunishDialog() },
  'security-reports': { run: () => securityReportsDialog() },
  'security-email': { run: () => askForSecurityEmail() },
} satisfies ActionTable;

/** The stored account shows at once. What the server knows better follows. */
async function openSecurity(): Promise<void> {
  go('security');
  // Taken before the request, so a reply or failure that arrives after a change of account is
  // dropped.
  const isMine = sameAccount();
  try {
    const reply = API.isRemote() ? await API.me() : null;
    if (!isMine()) return;
    if (readAccount(reply)?.uid) applyMe(reply);
    render();
  } catch {
    if (!isMine() || ui.view !== 'security') return;
    toast('登录状态已过期，安全数据暂时无法更新，请重新登录');
  }
}

/** The tap may come from the choice of kinds, which is a dialog itself. */
function startAppeal(kind: string): void {
  // securityAppealStart gives up if an overlay is open once its reply is in, so the choice dialog
  // has to go first.
  if (kind !== 'auto') closeOverlay();
  void securityAppealStart(kind);
}

/**
 * An interface can extend a named type but not a typeof expression, hence this alias.
 */
type Table = typeof standingActions;
declare module '../../core/markup/act' {
  interface ActionRegistry extends Table {}
}
