import { number } from '../core/base/read';
import { pad } from '../core/base/time';

/** A number of points: 2,400. The browser's own way takes a slow phone 60 ms for the first one. */
export function num(value: unknown): string {
  const points = Math.round(Math.max(0, number(value)));
  return String(points).replace(/\B(?=(\d{3})+$)/g, ',');
}

/** Minutes and seconds of a song: 1:15. */
export function fmt(seconds: unknown): string {
  const whole = Math.floor(Math.max(0, number(seconds)));
  return `${Math.floor(whole / 60)}:${pad(whole % 60)}`;
}
