import { G } from '../core/app';
import { tell } from '../core/native';
import { WEB } from '../core/settings';
import { openDialog } from '../shell/dialog';

export function askToOpenSite(): void {
  if (G.minorBlocked?.('打开站外链接')) return;
  openDialog({
    title: '打开官方网站？',
    desc: `将离开岚汐，在浏览器打开 ${new URL(WEB).host}。官网可以查看版本说明和下载安装包。`,
    okText: '打开官网',
    onOk: openSite,
  });
}

function openSite(): void {
  if (tell('openUrl', WEB)) return;
  try {
    window.open(WEB, '_blank', 'noopener');
  } catch {
    location.href = WEB;
  }
}
