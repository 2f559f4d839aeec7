import { ask, offers } from '../core/base/native';
import { isRecord, parseJson } from '../core/base/read';
import { renderQuietly } from '../shell/page/render';
import { type NotifyPermission, type Ui, ui } from '../shell/state/ui';

/** Whether the phone lets the app notify; "na" where nobody has to ask. */
export function readPerm(): NotifyPermission {
  const allowed = ask('hasNotifyPermission');
  if (allowed === undefined) return 'na';
  return allowed ? 'granted' : 'denied';
}

/** What the shell's background service says of itself: `permission`, `service` and `token`. */
export function refreshNotifyDiag(): NonNullable<Ui['notifyDiag']> | null {
  if (!offers('notifyDiag')) return null;
  const answer = ask('notifyDiag');
  const diagnosis = answer === undefined ? null : parseJson(answer || '{}');
  ui.notifyDiag = isRecord(diagnosis) ? diagnosis : null;
  return ui.notifyDiag;
}

/** The service needs a moment to start or stop after it was told for whom to listen. */
const SETTLED = 1200;

export function refreshNotifyDiagSoon(): void {
  setTimeout(() => {
    refreshNotifyDiag();
    renderQuietly();
  }, SETTLED);
}
