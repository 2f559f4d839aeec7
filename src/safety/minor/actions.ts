import { OFFICIAL_WECHAT, QQ_GROUP } from '../../core/base/settings';
import type { ActionTable } from '../../core/markup/act';
import { go } from '../../shell/page/navigate';
import { copyText } from '../../shell/phone/copy';
import { appeal } from './appeal';
import { changePin, toggle } from './pin-dialogs';
import { sync } from './sync';

export const minorActions = {
  'minor-zone': { run: () => openZone() },
  'minor-toggle': { run: () => toggle() },
  'minor-change': { run: () => changePin() },
  'minor-appeal': { run: () => appeal() },
  'copy-qq': { run: () => copyContact('QQ 群号', QQ_GROUP, '复制失败，请长按群号手动复制') },
  'copy-wx': {
    run: () =>
      copyContact('官方微信号', OFFICIAL_WECHAT, `请长按微信号手动复制：${OFFICIAL_WECHAT}`),
  },
} satisfies ActionTable;

function openZone(): void {
  go('minor');
  void sync();
}

function copyContact(name: string, value: string, failed: string): void {
  const copied = `${name}已复制：${value}`;
  copyText(value, copied, { nothing: failed, oldWay: copied, failed });
}

type Table = typeof minorActions;
declare module '../../core/markup/act' {
  interface ActionRegistry extends Table {}
}
