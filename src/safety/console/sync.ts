import { API } from '../../core/api';
import { isRecord, number, record } from '../../core/base/read';
import { readStored, writeStored } from '../../core/base/storage';
import { DAY } from '../../core/base/time';
import { Refusal, refusalOf } from '../../core/server/request';
import { toast } from '../../shell/frame/toast';
import { render } from '../../shell/page/render';
import { change, ui } from '../../shell/state/ui';
import { adminMinorRefresh } from './minors/zone';
import { type Overview, readOverview } from './overview';
import { fetchAdmin, isShutOut } from './requests';
import { loseSession, thisSession } from './session';
import { orderOf, rowsMoved } from './steady';

export const ADMIN_CACHE_KEY = 'qnl.admin.overview.v1';
const ADMIN_CACHE_MAX: number = DAY;

const RETRY_AFTER = 2500;

function adminCacheSave(): void {
  writeStored(ADMIN_CACHE_KEY, { ts: Date.now(), data: ui.adminCache });
}

/** Whether there is an overview to show afterwards. */
export function adminCacheRestore(): boolean {
  if (ui.adminCache) return true;
  const { ts, data } = record(readStored(ADMIN_CACHE_KEY));
  const isWhole = isRecord(data) && data.reports && data.users;
  if (!isWhole || Date.now() - number(ts) > ADMIN_CACHE_MAX) return false;
  ui.adminCache = readOverview(data);
  return true;
}

/** Something has changed on the server while an overview is on its way, which cannot know of it. */
let isStale = false;

/** One at a time: a tap during a load changes nothing. */
export async function adminRefresh(): Promise<void> {
  if (!API.isRemote()) {
    render();
    return;
  }
  if (ui.adminRefreshBusy || !ui.adminAuthed) return;
  const isSame = thisSession();
  isStale = false;
  handled.length = 0;
  change({ adminRefreshBusy: true, adminLoading: true, adminError: '' });
  render();
  const reply = await fetchAdmin('/api/admin/overview', { timeout: 35_000, retry: 1 });
  if (!isSame()) return;
  if (reply instanceof Error) fail(reply, isSame);
  else take(readOverview(reply));
  if (isStale) void adminRefresh();
}

/** After whatever the operator has changed: all tabs show the same accounts and reports. */
export function adminRefreshAnew(): void {
  isStale = true;
  void adminRefresh();
  // What has never come shows nothing old, and its failure would be read as that of the decision.
  if (ui.minorZone.loaded || ui.adminTab === 'minorZone') void adminMinorRefresh();
}

function take(overview: Overview): void {
  applyHandled(overview);
  const hasMoved = orderOf(ui.adminCache) !== orderOf(overview);
  change({ adminCache: overview, adminRetried: false, adminError: '' });
  change({ adminRefreshBusy: false, adminLoading: false });
  adminCacheSave();
  render();
  if (hasMoved && ui.adminTab !== 'minorZone') rowsMoved();
}

function fail(error: Error, isSame: () => boolean): void {
  change({ adminRefreshBusy: false, adminLoading: false });
  if (isShutOut(error)) {
    loseSession();
    return;
  }
  const { status } = refusalOf(error);
  if (error instanceof Refusal) ui.adminError = error.message;
  else if (status) ui.adminError = `后台刷新失败（HTTP ${status}）`;
  else ui.adminError = '网络较慢，后台数据暂未同步';
  render();
  if (error instanceof Refusal) return;
  if (!ui.adminRetried) {
    ui.adminRetried = true;
    setTimeout(() => isSame() && void adminRefresh(), RETRY_AFTER);
  } else if (!ui.adminCache) {
    toast(ui.adminError);
  }
}

interface Handled {
  list: 'reports' | 'listenReports';
  id: string;
  act: string;
}

/** What was decided since the last overview was asked for. */
const handled: Handled[] = [];

/** The server has confirmed it: no reload, late or failed, may offer the report for decision again. */
export function markHandled(one: Handled): void {
  if (!one.id) return;
  handled.push(one);
  if (ui.adminCache) applyHandled(ui.adminCache);
  // The minors' cases are some of the same reports.
  const inZone = one.list === 'reports' && ui.minorZone.reports.find(({ id }) => id === one.id);
  if (inZone) inZone.status = 'done';
  rowsMoved();
}

function applyHandled(overview: Overview): void {
  for (const { list, id, act } of handled) {
    const report = overview[list].find((one) => one.id === id);
    if (report) Object.assign(report, { status: 'done', act });
  }
}
