/*
 * Checks the text that the player builders return: how times are written, how a film's size sets
 * its class and style, and when a length appears.
 */
import { expect, test } from 'vitest';
import { audioPlayerHTML, fmtVideoTime, videoPlayerHTML } from './player-markup';

test('times of players count minutes without end', () => {
  const rows: [number | string, string][] = [
    [0, '0:00'],
    [59.9, '0:59'],
    [61, '1:01'],
    [3725, '62:05'],
    [-3, '0:00'],
    ['x', '0:00'],
  ];
  for (const [seconds, shown] of rows) expect(fmtVideoTime(seconds)).toBe(shown);
});

test('a film keeps its shape before it has loaded', () => {
  const film = (w?: number, h?: number) =>
    /class="(qnl-video[^"]*)".*style="([^"]*)"/.exec(
      videoPlayerHTML('/media/v.mp4', 0, { w: w ?? 0, h: h ?? 0 }).text,
    );
  expect(film()).toMatchObject({ 1: 'qnl-video', 2: '--vpad:56.25%' });
  expect(film(540, 960)).toMatchObject({
    1: 'qnl-video portrait',
    2: '--ar:540 / 960;--vpad:177.7778%',
  });
  // A width alone gives no shape: the height falls to 0, so the padding is that of a film without
  // any size.
  expect(film(540)?.[2]).toBe('--vpad:56.25%');
});

test('a length shows only when it is known', () => {
  expect(videoPlayerHTML('blob:x', 0).text).not.toContain('cover-dur');
  expect(videoPlayerHTML('blob:x', 26).text).toMatch(/cover-dur">0:26<.*data-vtotal>0:26</s);
  // The length of -1 is raised to 0.
  expect(audioPlayerHTML('/media/a.mp3', -1).text).toMatch(/data-post="".*0:00 \/ 0:00/s);
});
