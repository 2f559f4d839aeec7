import { G } from '../core/base/app';
import { WEB } from '../core/base/settings';
import { openDialog } from '../shell/frame/dialog';
import { openOutside } from '../shell/phone/open-outside';

export function askToOpenSite(): void {
  if (G.minorBlocked?.('打开站外链接')) return;
  openDialog({
    title: '打开官方网站？',
    desc: `将离开岚汐，在浏览器打开 ${new URL(WEB).host}。官网可以查看版本说明和下载安装包。`,
    okText: '打开官网',
    onOk: () => openOutside(WEB),
  });
}
