/*
 * Checks that a pause during loading is not taken for a refused start, using a fake Audio whose
 * play() stays pending until pause() rejects it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { loopingMusic } from './music';

afterEach(() => void vi.unstubAllGlobals());

test('music that was stopped while its file still loaded begins when the member is back', async () => {
  const played = vi.fn();
  vi.stubGlobal(
    'Audio',
    class {
      stopped = (_: Error): void => {};
      addEventListener() {}
      play() {
        played();
        return new Promise((_, reject) => {
          this.stopped = reject;
        });
      }
      pause() {
        this.stopped(new Error('The play() request was interrupted by a call to pause().'));
      }
    },
  );
  const music = loopingMusic({ file: 'a.wav', volume: 1, staysRefused: true });
  music.start();
  music.stop();
  // Lets that rejection reach its handler. Taken for a refusal, it would leave the music marked as
  // started, and the next start() would do nothing.
  await Promise.resolve();
  music.start();
  expect(played).toHaveBeenCalledTimes(2);
});
