import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Standin, startStandin } from '../../../standin/server';
import { connection } from '../server/connection';
import { uploadImage, uploadImageBlob } from './picture-uploads';

const pauses: number[] = [];
vi.mock('../server/http', async (actual) => ({
  ...(await actual<typeof import('../server/http')>()),
  wait: async (ms: number) => void pauses.push(ms),
}));

let server: Standin;

beforeEach(async () => {
  server = await startStandin();
  pauses.length = 0;
  Object.assign(connection, { base: server.address, token: server.signIn('林汐') });
});
afterEach(() => server.close());

const GIF = 'R0lGODlhAQABAAAAACH5BAEAAAAALAAAAAABAAEAAAICRAEAOw==';

test('a picture survives a server that is away for a moment', async () => {
  server.faults.fail(503, { times: 1 });
  server.faults.cut({ times: 2 });
  const { url } = await uploadImage(`data:image/gif;base64,${GIF}`);
  expect(server.world.files.get(url.replace('/media/', ''))).toEqual(
    new Uint8Array(Buffer.from(GIF, 'base64')),
  );
  expect(pauses).toEqual([1500, 1500]);
});

test('members read why a picture did not arrive', async () => {
  const file = new Blob([Buffer.from(GIF, 'base64')], { type: 'image/gif' });
  const address = `data:image/gif;base64,${GIF}`;
  const away = '图片上传失败，请检查网络后重试';
  const rows: [fault: [status: number, error?: string], picture: string, sticker: string][] = [
    [[503], away, away],
    [[500], away, away],
    [[413], '图片上传失败', '表情上传失败'],
    [[403, '暂无上传权限'], '暂无上传权限', '暂无上传权限'],
    [[400, 'bad file'], away, 'bad file'],
  ];
  for (const [[status, error], picture, sticker] of rows) {
    server.faults.clear();
    server.faults.fail(status, error ? { error } : {});
    await expect(uploadImage(address)).rejects.toHaveProperty('message', picture);
    await expect(uploadImageBlob(file)).rejects.toHaveProperty('message', sticker);
  }
  await expect(uploadImage('data:broken')).rejects.toHaveProperty('message', away);
});
