import { API } from '../../core/api';
import { wait } from '../../core/http';
import { type Fields, isRecord, listOf } from '../../core/read';
import {
  countField,
  type FieldReaders,
  fill,
  nameField,
  textField,
  timeField,
} from '../../core/read-fields';
import { refusalOf } from '../../core/request';
import { render } from '../../shell/render';
import { toast } from '../../shell/toast';
import { ui } from '../../shell/ui';
import { type Account, readAccount } from './overview';
import { fetchAdmin, isShutOut, Refusal } from './requests';
import { rowsMoved } from './steady';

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
  /** Of a report. */
  targetType: string;
  /** Of a content. */
  type: string;
  ts: number;
  status: string;
  text: string;
  reason: string;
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

declare module '../../shell/ui' {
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
};

function readAppeal(value: unknown): ForceAppeal | null {
  if (!isRecord(value)) return null;
  const { devices } = value;
  const empty: ForceAppeal = {
    ...{ id: '', uid: '', name: '', ts: 0, count: 0, text: '', forceReason: '', relatedCount: 0 },
    hasDevices: Array.isArray(devices) && devices.length > 0,
  };
  return fill(empty, value, APPEAL);
}

function readCase(value: unknown): MinorCase | null {
  if (!isRecord(value)) return null;
  const empty: MinorCase = {
    ...{ id: '', uid: '', uname: '', targetType: '', type: '' },
    ...{ ts: 0, status: '', text: '', reason: '' },
  };
  return fill(empty, value, CASE);
}

function readMinor(value: unknown): FlaggedMinor | null {
  const account = readAccount(value);
  return account && isRecord(value)
    ? { ...account, mutedUntil: timeField(value.mutedUntil) ?? 0 }
    : null;
}

function takeLists({ appeals, reports, contents, users }: Fields): void {
  change({
    appeals: listOf(appeals, readAppeal),
    reports: listOf(reports, readCase),
    contents: listOf(contents, readCase),
    users: listOf(users, readMinor),
  });
}

function change(fields: Partial<MinorZone>): void {
  Object.assign(ui.minorZone, fields);
}

/** A server that is slow the first time gets more time for the second. */
const TIMES = [15_000, 25_000] as const;
const AGAIN_AFTER = 1200;

/** The newest load counts; answers to earlier ones are dropped. */
export async function adminMinorRefresh(): Promise<void> {
  const load = (ui.minorZoneSeq ?? 0) + 1;
  ui.minorZoneSeq = load;
  const isLatest = () => ui.minorZoneSeq === load && ui.adminAuthed;
  if (!API.isRemote()) {
    takeLists({});
    say('本地演示环境：接入服务器后显示未成年人专区数据。', { loaded: false, loading: false });
    return;
  }
  const hasLoaded = ui.minorZone.loaded;
  say(hasLoaded ? '正在刷新未成年人专区…' : '正在读取未成年人专区数据…', { loading: true });
  for (const timeout of TIMES) {
    const reply = await fetchAdmin('/api/admin/minor/list', { timeout });
    if (!isLatest()) return;
    if (!(reply instanceof Error)) {
      takeLists(reply);
      say('', { loaded: true, loading: false });
      rowsMoved();
      return;
    }
    if (reply instanceof Refusal) {
      say(reply.message, { loaded: false, loading: false });
      return;
    }
    const { status } = refusalOf(reply);
    if (timeout === TIMES[1] || (status && status < 500)) {
      const words = troubleOf(reply);
      say(words, { loading: false });
      if (!hasLoaded) toast(words);
      return;
    }
    say('未成年人专区连接较慢，正在自动重试…');
    await wait(AGAIN_AFTER);
    if (!isLatest()) return;
  }
}

function say(error: string, more: Partial<MinorZone> = {}): void {
  change({ ...more, error });
  render();
}

function troubleOf(error: unknown): string {
  if (isShutOut(error)) return '管理员登录已失效，请重新进入后台';
  const { status } = refusalOf(error);
  return status ? `专区刷新失败（HTTP ${status}）` : '网络连接失败，未成年人专区数据未刷新';
}
