/*
 * Opens a dialog that tells what the running version has brought. The number in it comes from
 * VERSION, while the date and the list are written by hand here and do not follow it.
 */
import { VERSION } from '../../core/base/identity';
import { html } from '../../core/markup/html';
import { openDialog } from '../frame/dialog';

const RELEASED = '2026-11-27';

/** What this version has brought. */
const NEWS = [
  '修复象棋噩梦/困难局棋盘乱、棋子像消失、芷歌像连走两步：旧搜索晚到不会再改回旧盘面',
  '象棋噩梦难度会等芷歌想完再落子，不会半路换成随手的一步',
  '手机底栏继续按系统导航条高度留安全区，更新公告“我知道了”不再被挡住',
  '1.2.1.4 及更早版本会收到这一版的可选更新提示，更新后不会重复弹',
  '本次为正式版更新，可直接覆盖安装保留账号和记录',
];

export function tellNews(): void {
  openDialog({
    title: `岚汐 v${VERSION} 已更新`,
    html: html`
      <div class="announce-dialog">
        <div class="ad-ver">v${VERSION} · ${RELEASED} · 正式版</div>
        <ul class="ad-list">${NEWS.map((item) => html`<li>${item}</li>`)}</ul>
      </div>`,
    okText: '我知道了',
    cancelText: '',
  });
}
