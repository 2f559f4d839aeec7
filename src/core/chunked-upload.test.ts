import { afterEach, expect, test, vi } from 'vitest';
import { uploadChunked } from './chunked-upload';
import { connection } from './connection';

afterEach(() => {
  vi.unstubAllGlobals();
  connection.base = '';
});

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
