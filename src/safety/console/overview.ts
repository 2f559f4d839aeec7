import { isRecord, listOf } from '../../core/base/read';
import {
  countField,
  type FieldReaders,
  fill,
  flagField,
  listField,
  nameField,
  textField,
  timeField,
} from '../../core/readers/read-fields';
import { readPerson } from '../../core/readers/read-person';
import { readReport } from '../../core/readers/read-report';
import type { Person, Report } from '../../core/records';

/** What an operator sees of an account. */
export interface Account extends Person {
  uid: string;
  banned?: boolean;
  mute?: boolean;
  minorSince?: number;
  minorForced?: boolean;
  minorPwdSet?: boolean;
  securityEmail?: string;
  posts?: number;
}

/** A report from the radio: a song, or a line of its chat. */
export interface ListenReport {
  id: string;
  kind: string;
  target: string;
  content: string;
  reason: string;
  byName: string;
  targetUid: string;
  audioUrl: string;
  ts: number;
  status: string;
  act: string;
}

export interface Track {
  id: string;
  title: string;
  by: string;
  url: string;
}

/** Everything that the console shows, but for the zone of the minors' cases. */
export interface Overview {
  open: number;
  done: number;
  posts: number;
  users: Account[];
  reports: Report[];
  listenReports: ListenReport[];
  listenQueue: Track[];
  listenIndex: number;
}

const ACCOUNT: Partial<FieldReaders<Account>> = {
  banned: flagField,
  mute: flagField,
  minorSince: timeField,
  minorForced: flagField,
  minorPwdSet: flagField,
  securityEmail: textField,
  posts: countField,
};

const LISTEN_REPORT: FieldReaders<ListenReport> = {
  id: textField,
  kind: textField,
  target: textField,
  content: textField,
  reason: textField,
  byName: nameField,
  targetUid: textField,
  audioUrl: textField,
  ts: timeField,
  status: textField,
  act: textField,
};

const TRACK: FieldReaders<Track> = {
  id: textField,
  title: nameField,
  by: nameField,
  url: textField,
};

const OVERVIEW: FieldReaders<Overview> = {
  open: countField,
  done: countField,
  posts: countField,
  users: listField(readDecidable),
  reports: listField(readReport),
  listenReports: readListenReports,
  listenQueue: listField((value) =>
    isRecord(value) ? fill({ id: '', title: '', by: '', url: '' }, value, TRACK) : null,
  ),
  listenIndex: countField,
};

export function readOverview(value: unknown): Overview {
  const empty: Overview = {
    open: 0,
    done: 0,
    posts: 0,
    listenIndex: 0,
    users: [],
    reports: [],
    listenReports: [],
    listenQueue: [],
  };
  return isRecord(value) ? fill(empty, value, OVERVIEW) : empty;
}

export function readAccount(value: unknown): Account | null {
  const person = readPerson(value);
  if (!person || !isRecord(value)) return null;
  return fill<Account>({ ...person, uid: person.uid ?? '' }, value, ACCOUNT);
}

/** A decision must not meet an account that has no uid. */
function readDecidable(value: unknown): Account | null {
  const account = readAccount(value);
  return account?.uid ? account : null;
}

export function readListenReports(value: unknown): ListenReport[] {
  return listOf(value, (one) => {
    if (!isRecord(one)) return null;
    const empty: ListenReport = {
      id: '',
      kind: '',
      target: '',
      content: '',
      reason: '',
      byName: '',
      targetUid: '',
      audioUrl: '',
      ts: 0,
      status: '',
      act: '',
    };
    return fill(empty, one, LISTEN_REPORT);
  });
}

declare module '../../shell/state/ui' {
  interface Ui {
    adminCache: Overview | null;
  }
}
