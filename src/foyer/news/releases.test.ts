import { expect, test } from 'vitest';
import { versionCmp } from '../../shell/news/update';
import { RELEASES, readReleases, releasesFor } from './releases';

test('the notes stand as members read them: newest first, each with what changed', () => {
  const days = RELEASES.map(({ d }) => d);
  expect(days).toEqual([...days].sort().reverse());
  expect(days.filter((day) => !/^\d{4}-\d\d-\d\d$/.test(day))).toEqual([]);

  const versions = RELEASES.flatMap(({ v }) => (/^v\d/.test(v) ? [v.slice(1)] : []));
  expect(versions.filter((one) => !/^\d+\.\d+\.\d+(\.\d+)?$/.test(one))).toEqual([]);
  expect(versions).toEqual([...versions].sort((a, b) => versionCmp(b, a)));

  const odd = RELEASES.filter(({ list }) => !list.length || list.length > 14);
  expect(odd).toEqual([]);
});

test('what is still being tried out is told to testers only', () => {
  const all = readReleases('## v2-TEST | 2027-01-02\n- 新\n\n## v1.0.0 | 2027-01-01\n- 旧\n');
  expect(releasesFor(false, all)).toEqual([{ v: 'v1.0.0', d: '2027-01-01', list: ['旧'] }]);
  expect(releasesFor(true, all)).toHaveLength(2);
});
