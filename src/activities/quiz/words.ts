import { pad } from '../../core/base/time';

const CAT_NAME = new Map([
  ['tzg', '檀芷歌'],
  ['anime', '二次元'],
  ['life', '生活常识'],
  ['lit', '文学知识'],
  ['school', '学科基础'],
]);

export function catName(cat: string): string {
  return CAT_NAME.get(cat) ?? '综合';
}

export function fmtMs(ms: number): string {
  const seconds = Math.max(0, Math.round(ms / 1000));
  return seconds < 60 ? `${seconds} 秒` : `${Math.floor(seconds / 60)} 分 ${pad(seconds % 60)} 秒`;
}

/** "A" for the first option. */
export function letter(i: number): string {
  return String.fromCharCode(65 + Math.max(0, i));
}

export function placeOf(rank: number): string {
  return rank ? `第 ${rank} 名` : '未上榜';
}

/** How a run ended, on its result and on the picture of it. */
export function endOf(reason: string): string {
  if (reason === 'abandon') return '中途退出 · 按错误结算';
  if (reason === 'timeout') return '超时 · 今日挑战结束';
  return reason === 'wrong' ? '答错 · 今日挑战结束' : '完成今日挑战';
}
