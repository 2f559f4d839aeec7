/*
 * Checks `levelInfo` against a table of experience and standing, then the estimate that replaces
 * missing experience. The rows cover gates, verification marks, levels set from outside and the
 * cap by security score.
 */
import { expect, test } from 'vitest';
import { expOf, type LevelInfo, type LevelStats, levelInfo, totalExp } from './levels';

test('the level follows experience, gates, marks and standing', () => {
  // Just enough to open every gate, so a row that spreads this and lowers one count shows that
  // gate alone.
  const open = { posts: 20, friends: 10, streak: 7 };
  // Without any counts the gates are off, so 500 gives level 3. A streak of 1 stops it at level 2,
  // where (500 - 120) / 300 is cut to 100 percent.
  const rows: [number, LevelStats, Partial<LevelInfo>][] = [
    [Number.NaN, {}, { lv: 1, exp: 0, nextNeed: 120, pct: 0, gateText: '' }],
    [500, {}, { lv: 3 }],
    [500, { posts: 2, streak: 1 }, { lv: 2, pct: 100, gateText: '还需连续签到 3 天' }],
    [500, { posts: 0, streak: 1, streakBest: 3 }, { lv: 3, gateText: '还需累计发布 5 篇帖子' }],
    [
      0,
      { v: true, vType: 'yellow', posts: 0 },
      { lv: 3, exp: 0, pct: 0, nextNeed: 1200, gateText: '还需累计发布 5 篇帖子' },
    ],
    [3000, { ...open, v: true, streak: 0, friends: 9 }, { lv: 4 }],
    [6500, open, { lv: 6, nextName: '', nextNeed: 6500, pct: 100 }],
    [
      6500,
      { friends: 10, posts: 5, streak: 3 },
      { lv: 5, gateText: '还需累计 20 篇帖子并连续签到 7 天，累计发布 20 篇帖子' },
    ],
    [6500, { ...open, posts: 19 }, { lv: 5, gateText: '还需累计发布 20 篇帖子' }],
    [0, { official: true, securityScore: 10, posts: 0 }, { lv: 6, pct: 100, gateText: '' }],
    [0, { uid: 'official' }, { lv: 6 }],
    [0, { v: true, vType: 'blue', vSub: '官方账号', securityScore: 10 }, { lv: 5 }],
    [0, { lv: 4 }, { lv: 4, pct: 0 }],
    [7000, { ...open, lv: 2 }, { lv: 6 }],
    [0, { levelOverride: 5, posts: 0 }, { lv: 5, gateText: '' }],
    [0, { levelOverride: 5, securityScore: 60 }, { lv: 4 }],
    [7000, { ...open, securityScore: 90 }, { lv: 6 }],
    [7000, { ...open, securityScore: 80 }, { lv: 5 }],
    [7000, { ...open, securityScore: 49 }, { lv: 3 }],
  ];
  for (const [exp, stats, expected] of rows) expect(levelInfo(exp, stats)).toMatchObject(expected);
});

test('experience is estimated only where none is recorded', () => {
  // 3 posts at 5, 10 likes at 1 and 2 friends at 8 make 41. A recorded 0 is still a record, so no
  // estimate replaces it.
  expect(expOf(3, 10, 2)).toBe(41);
  expect(totalExp({}, 3, 10, 2)).toBe(41);
  expect(totalExp({ xp: 0 }, 3, 10, 2)).toBe(0);
});
