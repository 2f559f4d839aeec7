import { API } from '../../core/api';
import { IS_TEST, VERSION } from '../../core/base/identity';
import { ask } from '../../core/base/native';
import { flag, isRecord, number, text } from '../../core/base/read';
import { Store } from '../../core/document/store';
import { openDialog } from '../frame/dialog';
import { endToast, toast } from '../frame/toast';
import { isFree } from '../frame/when-free';
import { render } from '../page/render';
import { inRoom, room } from '../page/room';
import { change, ui, type VersionInfo } from '../state/ui';

const CHECK_EVERY = 30_000;

/** Most days bring no new version: phones do without its dialog until then. */
const dialog = room(() => import('./update-dialog'), { isRare: true });

/** Offers the version in `ui.updateInfo`, or insists on it. */
export function offerUpdate(): void {
  inRoom(dialog, (here) => here.forceUpdateDialog());
}

/** The version code that marks what is only being tried out. */
const TEST_CODE = 124;

/** 1 when a is newer than b, -1 when it is older, 0 when they are equal: 1.2 is 1.2.0. */
export function versionCmp(a: string, b: string): -1 | 0 | 1 {
  const left = piecesOf(a);
  const right = piecesOf(b);
  for (let i = 0; i < Math.max(left.length, right.length); i++) {
    const difference = (left[i] ?? 0) - (right[i] ?? 0);
    if (difference) return difference > 0 ? 1 : -1;
  }
  return 0;
}

function piecesOf(version: string): number[] {
  const pieces = version.replace(/^v/i, '').split(/[.+-]/);
  return pieces.map((piece) => Number.parseInt(piece, 10) || 0);
}

export function isTestBuild(): boolean {
  return IS_TEST || /-sv/i.test(VERSION) || ask('versionCode') === TEST_CODE;
}

function isTestVersion({ version, versionCode }: VersionInfo): boolean {
  return /-sv|test/i.test(version) || versionCode === TEST_CODE;
}

function readVersion(value: unknown): VersionInfo | null {
  if (!isRecord(value) || !text(value.version)) return null;
  const { size } = value;
  return {
    version: text(value.version),
    force: flag(value.force),
    notes: text(value.notes),
    size: typeof size === 'number' || typeof size === 'string' ? size : null,
    url: text(value.url),
    versionCode: number(value.versionCode),
  };
}

export interface CheckOptions {
  /** Checks anew, however short ago the last time was. */
  force?: boolean;
  /** The member asked, so there is always an answer. */
  manual?: boolean;
}

export async function checkUpdate({ force, manual }: CheckOptions = {}): Promise<void> {
  const now = Date.now();
  // An earlier check may still hang; that must not keep the member from an answer.
  if (!API.isRemote() || (ui.updateChecking && !manual)) return;
  if (!force && now - (ui.updateCheckedAt ?? 0) < CHECK_EVERY) return;
  ui.updateCheckedAt = now;
  ui.updateChecking = true;
  const check = ++checks;
  const info = await API.version().then(readVersion, () => undefined);
  if (info && versionCmp(VERSION, info.version) < 0) await dialog.fetch().catch(() => {});
  // Who asks again on a slow line gets one answer.
  if (check < checks) return;
  ui.updateChecking = false;
  if (info === undefined) {
    if (manual) toast('网络不稳，暂时无法检测更新，请稍后重试');
  } else if (info && !isTestVersion(info)) {
    compare(info, Boolean(manual));
  }
}

let checks = 0;

function compare(info: VersionInfo, manual: boolean): void {
  const { settings } = Store.get();
  const { version } = info;
  // A demand that the server has taken back must be lifted, whatever was seen before.
  if (!manual && !ui.forceUpdate && settings.updateSeenVersion === version) return;
  if (versionCmp(VERSION, version) >= 0) {
    settings.updateSeenVersion = version;
    settings.forceVersion = '';
    Store.save();
    if (manual) toast(`当前已是最新版本 v${VERSION}`);
    openAllRooms();
    return;
  }
  const force = info.force && !isTestBuild();
  if (!force) openAllRooms();
  const isPutOff = [ui.updatePromptedVersion, settings.updateSkippedVersion].includes(version);
  if (manual) endToast();
  const mayOffer = !isPutOff && isFree() && dialog.here !== null;
  if (manual || force || mayOffer) enterUpdate({ ...info, force }, manual);
}

/** The server does not insist on an update, or no longer. */
function openAllRooms(): void {
  if (!ui.forceUpdate) return;
  change({ forceUpdate: false, forceVersion: '', updateInfo: null });
  render();
}

/**
 * Offers the version. A forced one also confines the app to the community until it is installed. Where the
 * member writes or plays, the next check brings its dialog.
 */
function enterUpdate(info: VersionInfo, manual: boolean): void {
  const { version, force } = info;
  ui.updateInfo = info;
  ui.updatePromptedVersion = version;
  ui.forceUpdate = force;
  ui.forceVersion = force ? version : '';
  if (!force) {
    // Now already: whoever closes the dialog by the back key has put the version off as well.
    Store.get().settings.updateSkippedVersion = version;
    Store.saveNow();
  }
  if (manual || isFree()) offerUpdate();
}

/** Whether this version is too old for the AI chat; the member then reads how to go on. */
export function featureVersionLocked(): boolean {
  const needed = ui.minFeatureVersion;
  if (versionCmp(VERSION, needed) >= 0) return false;
  openDialog({
    title: '更新后才能使用芷歌 AI 聊天',
    desc: `芷歌 AI 聊天从 v${needed} 开始开放。现在更新后就能继续；不更新仍能正常逛社区、发帖和进入芷日计划，只是聊天入口会暂时关闭。`,
    okText: '去更新',
    cancelText: '暂不更新',
    onOk() {
      if (ui.updateInfo) offerUpdate();
      else void checkUpdate({ force: true, manual: true });
    },
  });
  return true;
}
