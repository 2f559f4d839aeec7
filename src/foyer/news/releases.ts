import source from './releases.md?raw';

export interface Release {
  /** The version, or what a notice is about. */
  v: string;
  /** Such as 2026-12-04. */
  d: string;
  list: string[];
}

/** Newest first, as the file has them: a heading with the date, then a line for each change. */
export const RELEASES: readonly Release[] = readReleases(source);

export function readReleases(text: string): Release[] {
  return text
    .split(/^## /m)
    .slice(1)
    .map((entry) => {
      const [heading = '', ...lines] = entry.trim().split('\n');
      const [v = '', d = ''] = heading.split(' | ');
      return { v, d, list: lines.filter(Boolean).map((line) => line.replace(/^- /, '')) };
    });
}

/** What is still being tried out is told to those who try it. */
export function releasesFor(isTest: boolean, all = RELEASES): readonly Release[] {
  return isTest ? all : all.filter(({ v }) => !/test/i.test(v));
}
