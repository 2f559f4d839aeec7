import { API } from '../../../core/api';
import { type Fields, listOf } from '../../../core/base/read';
import { wait } from '../../../core/server/http';
import { Refusal, refusalOf } from '../../../core/server/request';
import { toast } from '../../../shell/frame/toast';
import { render } from '../../../shell/page/render';
import { ui } from '../../../shell/state/ui';
import { fetchAdmin, isShutOut } from '../requests';
import { rowsMoved } from '../steady';
import { type MinorZone, readAppeal, readCase, readMinor } from './records';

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
      if (ui.adminTab === 'minorZone') rowsMoved();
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
