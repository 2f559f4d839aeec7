import { expect, test } from 'vitest';
import type { LiveEntry, MediaEntry } from '../core/records';
import { mediaCell } from './media-cell';

const clip: LiveEntry = {
  image: '/media/a.jpg',
  video: '/media/a.mp4',
  duration: 2,
  width: 4,
  height: 3,
};

test('a GIF shows its still and falls back to itself', () => {
  const cell = mediaCell('/media/a.gif', 1, 'p000001').text;
  expect(cell).toMatch(/data-id="p000001\|1"/);
  expect(cell).toMatch(/src="[^"]*a_poster\.jpg\?v=[^"]*"[^>]*data-fallback="[^"]*a\.gif\?v=/);
});

test('only the picture of a motion clip has the button', () => {
  const rows: [MediaEntry, LiveEntry, boolean][] = [
    ['/media/a.jpg', clip, true],
    ['/media/b.jpg', clip, false],
    ['/media/b.jpg', { ...clip, src: '/media/b.jpg' }, true],
    ['/media/a.jpg', { ...clip, video: '' }, false],
  ];
  for (const [entry, live, plays] of rows) {
    expect(mediaCell(entry, 0, 'p000001', [live]).text.includes('play-live')).toBe(plays);
  }
});

test('colours of other members bring no styles of their own', () => {
  const rows: [MediaEntry, string][] = [
    [['#abc', '#11223344'], '--a:#abc;--b:#11223344'],
    [{}, '--a:#8FB8FF;--b:#2F6BFF'],
    [['red;position:fixed', 'url(x)'], '--a:#8FB8FF;--b:#2F6BFF'],
  ];
  for (const [entry, style] of rows) {
    expect(mediaCell(entry, 0, 'p000001').text).toContain(`style="${style}"`);
  }
});
