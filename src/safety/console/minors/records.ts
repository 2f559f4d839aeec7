import { isRecord } from '../../../core/base/read';
import {
  countField,
  type FieldReaders,
  fill,
  nameField,
  textField,
  timeField,
} from '../../../core/readers/read-fields';
import { type Account, readAccount } from '../overview';

/** Somebody says that they are grown up although the platform protects them. */
export interface ForceAppeal {
  id: string;
  uid: string;
  name: string;
  ts: number;
  count: number;
  text: string;
  forceReason: string;
  hasDevices: boolean;
  relatedCount: number;
}

/** A report that concerns minors, or something that was found without one. */
export interface MinorCase {
  id: string;
  uid: string;
  uname: string;
  /** What was reported. */
  targetType: string;
  /** What kind of content it is. */
  type: string;
  ts: number;
  status: string;
  text: string;
  reason: string;
  detail: string;
}

export interface FlaggedMinor extends Account {
  mutedUntil: number;
}

export interface MinorZone {
  appeals: ForceAppeal[];
  reports: MinorCase[];
  contents: MinorCase[];
  users: FlaggedMinor[];
  /** The lists come from the server's last answer. */
  loaded: boolean;
  loading: boolean;
  /** What the panel's note says; also that it is loading. */
  error: string;
}

declare module '../../../shell/state/ui' {
  interface Ui {
    minorZone: MinorZone;
  }
}

const APPEAL: FieldReaders<ForceAppeal> = {
  id: textField,
  uid: textField,
  name: nameField,
  ts: timeField,
  count: countField,
  text: textField,
  forceReason: textField,
  hasDevices: () => undefined,
  relatedCount: countField,
};

const CASE: FieldReaders<MinorCase> = {
  id: textField,
  uid: textField,
  uname: nameField,
  targetType: textField,
  type: textField,
  ts: timeField,
  status: textField,
  text: textField,
  reason: textField,
  detail: textField,
};

export function readAppeal(value: unknown): ForceAppeal | null {
  if (!isRecord(value)) return null;
  const { devices } = value;
  const empty: ForceAppeal = {
    id: '',
    uid: '',
    name: '',
    ts: 0,
    count: 0,
    text: '',
    forceReason: '',
    relatedCount: 0,
    hasDevices: Array.isArray(devices) && devices.length > 0,
  };
  return fill(empty, value, APPEAL);
}

export function readCase(value: unknown): MinorCase | null {
  if (!isRecord(value)) return null;
  const empty: MinorCase = {
    id: '',
    uid: '',
    uname: '',
    targetType: '',
    type: '',
    ts: 0,
    status: '',
    text: '',
    reason: '',
    detail: '',
  };
  return fill(empty, value, CASE);
}

export function readMinor(value: unknown): FlaggedMinor | null {
  const account = readAccount(value);
  return account && isRecord(value)
    ? { ...account, mutedUntil: timeField(value.mutedUntil) ?? 0 }
    : null;
}
