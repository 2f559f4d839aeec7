import type { Mail } from '../records';
import { save, stored } from './document';

/** The mailbox of the demonstration; a server keeps its own. */
const MOST = 80;

export function addMail(mail: Mail): Mail {
  const document = stored();
  document.mail = [mail, ...document.mail].slice(0, MOST);
  save();
  return mail;
}

export function mailUnread(): number {
  return stored().mail.filter((mail) => !mail.read).length;
}

export function readMail(id: string): Mail | null {
  const mail = stored().mail.find((one) => one.id === id);
  if (!mail) return null;
  mail.read = true;
  save();
  return mail;
}

export function readAllMail(): void {
  for (const mail of stored().mail) mail.read = true;
  save();
}
