import type { ActionTable } from '../core/markup/act';
import { claimMail } from './claim-mail';
import { openMail, openMailbox, openMailPost, readAllMails } from './mailbox';

export const mailActions = {
  mail: { run: () => openMailbox() },
  'mail-open': { run: (id) => openMail(id) },
  'mail-open-post': { run: (id) => void openMailPost(id) },
  'mail-read-all': { run: () => readAllMails() },
  'claim-mail': { run: (id) => void claimMail({ id: id ?? '' }) },
} satisfies ActionTable;

type Table = typeof mailActions;
declare module '../core/markup/act' {
  interface ActionRegistry extends Table {}
}
