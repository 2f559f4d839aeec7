import { listOf } from '../core/base/read';
import { Store } from '../core/document/store';
import { readMail } from '../core/readers/read-mail';
import type { Mail } from '../core/records';
import { renderSoon } from '../shell/page/render';
import { ui } from '../shell/state/ui';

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

/** What was read here stays read, whatever the server still says. */
function applyLocalMailRead(mails: Mail[]): Mail[] {
  const { mailReadIds } = Store.get().settings;
  if (mailReadIds) for (const mail of mails) mail.read ||= Object.hasOwn(mailReadIds, mail.id);
  return mails;
}
