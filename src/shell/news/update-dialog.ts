import { offers, tell } from '../../core/base/native';
import { inSite, webAddress } from '../../core/base/safe';
import { DOWNLOAD_PAGE, WEB } from '../../core/base/settings';
import { fmtBytes } from '../../core/base/text';
import { Store } from '../../core/document/store';
import { html } from '../../core/markup/html';
import { openDialog } from '../frame/dialog';
import { toast } from '../frame/toast';
import { change, ui, type VersionInfo } from '../state/ui';

const NOTES = '本次更新修复了若干显示与交互问题，提升稳定性。';

/** Offers the version in `ui.updateInfo`, or insists on it. */
export function forceUpdateDialog(): void {
  const info = ui.updateInfo;
  const version = info?.version || '最新版';
  const force = Boolean(info?.force);
  const size = sizeText(info?.size);
  openDialog({
    title: force ? `请更新到 v${version}` : `发现新版本 v${version}`,
    className: 'update-dialog',
    html: html`
      <div class="upd-ver">v${version} · ${force ? '必须更新' : '可选更新'}</div>
      ${size && html`<div class="upd-size">更新包大小：${size}</div>`}
      <div class="upd-notes"><b>更新内容</b>${info?.notes || NOTES}</div>
      <div class="upd-tip">${
        force
          ? '这次更新涉及隐私政策与账号安全，需要更新后才能继续使用；点“暂不更新”只会暂时关闭弹窗，更新前仍可浏览社区。'
          : '可以现在更新，也可以稍后再说；不更新仍能正常浏览社区、发帖和进入芷日计划。'
      }</div>`,
    okText: force ? '用浏览器下载' : '现在更新',
    cancelText: '暂不更新',
    onOk() {
      if (downloadUpdateApk(info)) {
        noteDownload(version, force);
        toast('已打开浏览器下载页，下载完点通知栏安装即可');
      } else {
        toast('下载启动失败，请检查网络后重试');
        forceUpdateDialog();
      }
    },
    onCancel: () => putOff(version, force),
  });
}

/** Servers send the size in bytes or ready to read, and some write 0 or "null" for none. */
function sizeText(size: VersionInfo['size'] | undefined): string {
  if (typeof size === 'number') return Number.isFinite(size) && size > 0 ? fmtBytes(size) : '';
  const said = size?.trim() ?? '';
  return /^(null|undefined|nan|0)$/i.test(said) ? '' : said;
}

/** The version is not installed yet, so a later check still offers it and a demand stays in force. */
function noteDownload(version: string, force: boolean): void {
  ui.updatePromptedVersion = version;
  ui.updateInfo = null;
  if (!force) change({ forceUpdate: false, forceVersion: '' });
  Object.assign(Store.get().settings, {
    updateDownloadedVersion: version,
    updateDownloadedAt: Date.now(),
  });
  Store.save();
}

function putOff(version: string, force: boolean): void {
  ui.updatePromptedVersion = version;
  if (force) {
    toast('已暂不更新。更新前仍可浏览社区，安装新版本后功能全部恢复');
    return;
  }
  Store.get().settings.updateSkippedVersion = version;
  Store.save();
  toast('已暂不更新，社区和芷日计划照常使用');
}

/** Hands the download to the browser of the phone. Whether that worked. */
function downloadUpdateApk(info: VersionInfo | null): boolean {
  const address = updateDownloadPage(info);
  if (offers('openUrl')) return tell('openUrl', address);
  const page = window.open(address, '_blank');
  if (page) page.opener = null;
  return page !== null;
}

function updateDownloadPage(info: VersionInfo | null): string {
  const address = info?.url || `${DOWNLOAD_PAGE}?v=${encodeURIComponent(info?.version ?? '')}`;
  return webAddress(address) || inSite(WEB, address);
}
