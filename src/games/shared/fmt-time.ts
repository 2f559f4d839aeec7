import { timeHM } from '../../core/time';

/** When a game ended: 1月5日 09:07. Empty when nobody knows. */
export function fmtTime(time: number): string {
  const date = new Date(time);
  return time > 0 && date.getTime()
    ? `${date.getMonth() + 1}月${date.getDate()}日 ${timeHM(time)}`
    : '';
}
