/*
 * Checks that past topics are filtered out and that unknown kinds still get reasons.
 */
import { afterEach, expect, test } from 'vitest';
import { G } from '../base/app';
import { REPORT_REASONS, reportReasons } from './report-reasons';
import { topics } from './vocabulary';

afterEach(() => {
  delete G.ui;
});

test('the season that is over is not offered, whoever lists it', () => {
  expect(topics()).toEqual([
    '全部',
    '二创作品',
    '调音交流',
    'MMD',
    '绘画',
    '素材分享',
    '求助',
    '公告',
  ]);
  Object.assign(G, { ui: { topics: ['全部', '迎新', '歌会'] } });
  expect(topics()).toEqual(['全部', '歌会']);
});

test('every reported thing has reasons, and callers may change theirs', () => {
  // "constructor" is a name that plain objects inherit, so a bare lookup would find a function
  // there instead of a list of reasons.
  for (const kind of ['post', 'elsewhere', 'constructor']) {
    const reasons = reportReasons(kind);
    expect(reasons).toEqual(REPORT_REASONS);
    reasons.pop();
  }
  expect(reportReasons('chat')).toEqual(reportReasons('msg'));
});
