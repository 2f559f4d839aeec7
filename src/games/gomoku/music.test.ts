import { afterEach, expect, test, vi } from 'vitest';
import { gomokuMusic } from './music';

class Player {
  static all: Player[] = [];
  static refuses = false;
  volume = 1;
  currentTime = 0;
  duration = 44.8;
  paused = true;
  constructor() {
    Player.all.push(this);
  }
  addEventListener() {}
  pause() {
    this.paused = true;
  }
  play() {
    // Rejects as a browser does when it forbids playback; the player stays paused.
    if (Player.refuses) return Promise.reject(new Error('not allowed'));
    this.paused = false;
    return Promise.resolve();
  }
}

afterEach(() => {
  gomokuMusic.stop();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  Player.all = [];
});

test('the next round comes in as the last one fades, and both stop at once', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('Audio', Player);
  Player.refuses = true;
  gomokuMusic.start();
  await vi.advanceTimersByTimeAsync(0);
  Player.refuses = false;
  gomokuMusic.start();
  const [first] = Player.all;
  // The second start takes up the refused player again instead of making another.
  expect([Player.all.length, first?.paused]).toEqual([1, false]);

  Object.assign(first as Player, { currentTime: 42.3 });
  vi.advanceTimersByTime(300);
  expect(Player.all).toHaveLength(1);
  // A round hands over at 44.8 − 2.4 = 42.4 s, so 42.3 was still too early.
  Object.assign(first as Player, { currentTime: 42.4 });
  vi.advanceTimersByTime(300);
  const [, second] = Player.all;
  vi.advanceTimersByTime(1200);
  // After 1.2 s of 2.4 both stand at half of 0.18.
  expect(first?.volume).toBeCloseTo(0.09);
  expect(second?.volume).toBeCloseTo(0.09);
  vi.advanceTimersByTime(1200);
  expect([first?.paused, first?.currentTime, second?.volume]).toEqual([true, 0, 0.18]);

  Object.assign(second as Player, { currentTime: 43 });
  vi.advanceTimersByTime(600);
  gomokuMusic.stop();
  vi.advanceTimersByTime(5000);
  expect(Player.all.map((player) => player.paused)).toEqual([true, true, true]);
});
