import { pad } from '../../core/base/time';

/** How long a game takes: 1:05. An hour is 60:00. */
export function fmt(ms: number): string {
  const seconds = Math.max(0, Math.round(ms / 1000));
  return `${Math.floor(seconds / 60)}:${pad(seconds % 60)}`;
}
