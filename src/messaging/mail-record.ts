import { API } from '../core/api';
import { idMap } from '../core/base/id-map';
import { Store } from '../core/document/store';
import type { Mail, MailAward } from '../core/records';
import { ui } from '../shell/state/ui';

export function mailList(): readonly Mail[] {
  return API.isRemote() ? (ui.mails ?? []) : Store.get().mail;
}

/** Names a mail on this phone. Old ones have no id of their own. */
export function mailName({ id, ts }: Mail): string {
  return id || String(ts);
}

export function findMail(name: string | null): Mail | undefined {
  return mailList().find((mail) => mailName(mail) === name);
}

/** Mails that were read here stay read, whatever the server still says. */
export function markRead(mails: readonly Mail[]): void {
  const { settings } = Store.get();
  const known = idMap(settings.mailReadIds);
  for (const mail of mails) {
    mail.read = true;
    if (mail.id) known[mail.id] = 1;
  }
  settings.mailReadIds = known;
  Store.save();
}

/** What a mail brings beside its words. */
export interface Award extends Omit<MailAward, 'type'> {
  /** Rewards are earned, compensations make up for trouble. */
  noun: '奖励' | '补偿';
  /** How many different things it holds. */
  count: number;
}

export function awardOf({ kind, comp }: Mail): Award | null {
  if (!comp) return null;
  const { type, flowers, xp, content, claimed } = comp;
  const noun = kind === 'reward' || type === 'reward' ? '奖励' : '补偿';
  return { noun, flowers, xp, count: Number(flowers > 0) + Number(xp > 0), content, claimed };
}

export interface Sender {
  label: string;
  /** In the mail itself: the letter of the face, and the name beneath it. */
  letter: string;
  name: string;
}

const COMMUNITY: Sender = { label: '同好社区', letter: '社', name: '同好社区' };
const SAFETY: Sender = { label: '岚汐安全中心', letter: '安', name: '安全中心' };
const TEAM: Sender = { label: '岚汐官方团队', letter: '官', name: '官方团队' };

export function senderOf({ kind }: Mail): Sender {
  if (kind === 'reply') return COMMUNITY;
  return ['report', 'penalty', 'verify', 'appeal', 'delete'].includes(kind) ? SAFETY : TEAM;
}
