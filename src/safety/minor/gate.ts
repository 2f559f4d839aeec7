/** What protection closes. It stands in the first script: no room may open before it can be asked. */
import { idMap } from '../../core/base/id-map';
import { toast } from '../../shell/frame/toast';
import { protection } from './record';

const PAYING = '未成年人模式下，自愿支持与付款入口已关闭。';
const CLOSED = idMap({
  pay: PAYING,
  support: PAYING,
  ai: '未成年人模式下，芷歌 AI 聊天已关闭，以避免接触不可控的生成内容。',
  listen: '未成年人模式下，一起听的点歌上传与发言已关闭，仅保留收听。',
  letters: '未成年人模式下，一起写信的寄信、收信与回复均已关闭。',
  qq: '未成年人模式下，外部 QQ 群与第三方链接已隐藏。',
});

/** Whether the account is under the protection of minors. */
export function isProtected(): boolean {
  return protection.get().on;
}

export function guarded(feature: string): boolean {
  if (isProtected()) toast(CLOSED[feature] ?? '未成年人模式下该功能暂不可用');
  return isProtected();
}

export function minorBlocked(label: string): boolean {
  if (isProtected()) {
    toast(`未成年人模式已开启，${label || '该功能'}暂不可用。如需使用请由监护人关闭未成年人模式`);
  }
  return isProtected();
}
