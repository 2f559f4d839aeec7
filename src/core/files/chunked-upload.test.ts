/*
 * Drives the upload in parts over a stubbed network with a film of ten bytes. One group answers
 * the opening request with parts that cannot make up the file; the other leaves requests
 * unanswered and measures on a fake clock when the upload ends.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { connection } from '../server/connection';
import { uploadChunked } from './chunked-upload';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
  connection.base = '';
});

// Ten bytes in parts of 3 need 4, so 2 are refused; a size of -10 gives -1 needed, so even 1 is
// too many.
test.each([
  ['too few, which would lose its end', { parts: 2, partSize: 3 }],
  ['without number', { parts: 1e9, partSize: 3 }],
  ['of no size', { parts: 1, partSize: -10 }],
  ['not counted', {}],
])('a film is not sent in parts that are %s', async (_, task) => {
  connection.base = 'https://server.example';
  const ask = vi.fn(async () => Response.json({ ok: true, uploadId: 'u', ...task }));
  vi.stubGlobal('fetch', ask);
  const { signal } = new AbortController();
  const sent = uploadChunked(new Blob(['0123456789']), 'video/mp4', { name: '', signal });
  await expect(sent).rejects.toThrow('上传任务参数无效');
  expect(ask).toHaveBeenCalledTimes(1);
});

test.each([
  ['init', 1, '/media/a.mp4', 30],
  ['complete', 1, '/media/a.mp4', 150],
  ['init', 2, 'given up', 150],
  ['complete', 2, 'given up', 300],
])(
  'a film does not wait long when the server is silent at "%s" %i times',
  async (step, times, end, seconds) => {
    vi.useFakeTimers();
    connection.base = 'https://server.example';
    let silent = 0;
    vi.stubGlobal('fetch', async ({ url }: Request, { signal }: { signal: AbortSignal }) => {
      if (url.endsWith(step) && silent++ < times) {
        // Settles only on abort, so the caller's own time limit has to end it.
        await new Promise((_, reject) => signal.addEventListener('abort', reject));
      }
      return Response.json({ ok: true, uploadId: 'u', parts: 1, url: '/media/a.mp4' });
    });
    vi.stubGlobal('XMLHttpRequest', ReadyServer);
    const { signal } = new AbortController();
    const begunAt = Date.now();
    // Both outcomes become a string before the clock runs, or a rejection during the timers would
    // count as unhandled.
    const sent = uploadChunked(new Blob(['0123456789']), 'video/mp4', { name: '', signal }).then(
      ({ url }) => url,
      () => 'given up',
    );
    await vi.runAllTimersAsync();
    expect(await sent).toBe(end);
    // Two silent openings take 20 s, a pause of 0.9 s and 120 s: 140.9 s, within the 150 allowed.
    expect(Date.now() - begunAt).toBeLessThan(seconds * 1000);
  },
);

/** Takes every part at once. */
class ReadyServer {
  upload = {};
  status = 200;
  responseText = '{"ok":true}';
  onload = () => {};
  open() {}
  setRequestHeader() {}
  send() {
    this.onload();
  }
}
