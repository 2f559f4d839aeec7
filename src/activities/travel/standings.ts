import { DAY } from '../../core/base/time';
import type { Me, Overview, Place, Region, Season, Task } from './records';

/** Highest first; equal votes keep the server's order. */
export function sortedByVotes<T extends Place>(places: readonly T[]): T[] {
  return [...places].sort((a, b) => b.votes - a.votes);
}

export function topRegion({ top, regions }: Overview): Place | undefined {
  return sortedByVotes(top.length ? top : regions)[0];
}

export function regionByCode({ regions }: Overview, code: string): Region | undefined {
  return regions.find((region) => region.code === code);
}

/** The city that stands for a region. */
export function regionCity(region: Region | undefined): string {
  const cities = region?.cities ?? [];
  return (cities.find(({ hot }) => hot) ?? cities[0])?.name ?? '';
}

export function totalVotes({ totalVotes: told, regions }: Overview): number {
  return told > 0 ? told : regions.reduce((sum, { votes }) => sum + votes, 0);
}

/** Null when nobody says how long the season goes on. */
export function daysLeft({ endAt, days }: Season): number | null {
  return endAt > 0 ? Math.max(0, Math.ceil((endAt - Date.now()) / DAY)) : days;
}

export function regionMaxVotes(places: readonly Place[]): number {
  return Math.max(...places.map(({ votes }) => votes), 0) || 1;
}

/** How long a bar is, in per cent. */
export function barWidth(value: number, most: number): number {
  return Math.min(100, Math.round((Math.max(0, value) / most) * 100));
}

export function doneTasks(tasks: readonly Task[]): number {
  return tasks.filter(({ done, claimed }) => done || claimed).length;
}

const USUAL_CAP = 40;

export function voteCap(me: Me | null): number {
  return Math.max(1, me?.voteCap || USUAL_CAP);
}

/** The regions whose cards are shown. */
export function shownRegions(
  { regions }: Overview,
  { regionAll, search }: { regionAll: boolean; search: string },
): Region[] {
  const all = sortedByVotes(regions.filter(({ hot }) => hot || regionAll));
  // Whoever has typed, if only a blank, looks for something.
  if (!regionAll && !search) return all.slice(0, PREVIEW);
  const wanted = search.trim().toLowerCase();
  return all.filter(({ name, short }) =>
    [name, short].some((word) => word.toLowerCase().includes(wanted)),
  );
}
const PREVIEW = 8;

/** Where the member stands on their way: 0 earns votes, 1 gives them, 2 has a region on the board. */
export function currentStage({ me, regions, top }: Overview, myCode: string): 0 | 1 | 2 {
  if (me?.tasks.some(({ done, claimed }) => done && !claimed)) return 0;
  const isMine = ({ code }: Place): boolean => myCode !== '' && code === myCode;
  const leading = top.find(isMine);
  const rank = regions.find(isMine)?.rank || (leading && (leading.rank || 1)) || 0;
  return (me?.spent ?? 0) > 0 && rank > 0 ? 2 : 1;
}
