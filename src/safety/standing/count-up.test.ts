/*
 * Drives countUp with hand-fed frames and times to check that a newer count silences an older one
 * on the same element.
 */
import { expect, test, vi } from 'vitest';
import { countUp } from './count-up';

test('a figure that is overtaken on its way does not have the last word', () => {
  const frames: FrameRequestCallback[] = [];
  vi.stubGlobal('requestAnimationFrame', (frame: FrameRequestCallback) => frames.push(frame));
  const element = { isConnected: true } as Element;
  const shown: number[] = [];
  const count = (from: number, to: number) => countUp(element, from, to, (n) => shown.push(n));
  const pass = (now: number) => {
    // Takes the queue empty first, so a frame requested while running waits for the next pass.
    for (const frame of frames.splice(0)) frame(now);
  };

  count(90, 100);
  for (const now of [1000, 1200, 1400]) pass(now);
  // The first 90 is shown before any frame. At 200 of 700 ms the eased value is 96.4, at 400 it is
  // 99.2.
  expect(shown).toEqual([90, 90, 96, 99]);

  count(70, 70);
  for (const now of [1600, 1800, 2400]) pass(now);
  expect(shown.at(-1)).toBe(70);

  count(70, 75.5);
  for (const now of [3000, 3700]) pass(now);
  expect(shown.at(-1)).toBe(75.5);
  expect(frames).toEqual([]);
});
