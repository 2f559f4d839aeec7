import { listOf } from '../core/base/read';
import { readMail } from '../core/readers/read-mail';
import { renderSoon } from '../shell/page/render';
import { ui } from '../shell/state/ui';
import { applyLocalMailRead } from './mail-record';

/**
 * Takes over the server's list of mails and says how many unread ones have come since the last one:
 * none on the first. Anything else than a list means that the request failed; the mailbox stays.
 */
export function applyMails(sent: unknown): number {
  if (!Array.isArray(sent)) return 0;
  const hadUnread = unread() > 0;
  ui.mails = applyLocalMailRead(listOf(sent, readMail));
  const count = unread();
  const news = count - (ui.mailUnreadSeen ?? count);
  ui.mailUnreadSeen = count;
  const hasDot = document.querySelector('.mail-btn') !== null;
  if (ui.view === 'mail' || (hasDot && hadUnread !== count > 0)) renderSoon();
  return Math.max(0, news);
}

function unread(): number {
  return ui.mails?.filter((mail) => !mail.read).length ?? 0;
}
