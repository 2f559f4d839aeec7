import { number } from '../core/read';
import { pad } from '../core/time';

/** A number of points: 2,400. */
export function num(value: unknown): string {
  return Math.max(0, number(value)).toLocaleString('zh-CN');
}

/** Minutes and seconds of a song: 1:15. */
export function fmt(seconds: unknown): string {
  const whole = Math.floor(Math.max(0, number(seconds)));
  return `${Math.floor(whole / 60)}:${pad(whole % 60)}`;
}
