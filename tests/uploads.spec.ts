import { createHash, randomBytes } from 'node:crypto';
import { writeFile } from 'node:fs/promises';
import type { App } from '../src/core/base/app';
import type { UploadProgress } from '../src/core/files/upload';
import type { Standin } from '../standin/server';
import { expect, test } from './fixture';
import type { Phone } from './phone';

const MIB = 1024 * 1024;
const UPLOAD = '/api/media/upload';

interface Outcome {
  url: string;
  error: string;
  reports: UploadProgress[];
}

/** The member picks a file and the app uploads it. */
async function upload(
  { page }: Phone,
  kind: 'uploadVideo' | 'uploadAudio',
  name: string,
  bytes: Uint8Array,
): Promise<Outcome> {
  const path = test.info().outputPath(name);
  await writeFile(path, bytes);
  const input = await page.evaluateHandle(() => {
    const field = document.createElement('input');
    field.type = 'file';
    return document.body.appendChild(field);
  });
  await input.setInputFiles(path);
  return input.evaluate(async (field, operation) => {
    const { API } = (globalThis as unknown as { G: Required<App> }).G;
    if (!API.isRemote()) API.init();
    const reports: UploadProgress[] = [];
    const file = field.files?.[0] ?? new File([], '');
    try {
      const { url } = await API[operation](file, (report) => reports.push(report));
      return { url, error: '', reports };
    } catch (error) {
      return { url: '', error: String((error as Error).message), reports };
    }
  }, kind);
}

/** Noise that begins as a film does. */
function film(size: number): Buffer {
  const bytes = randomBytes(size);
  bytes.write('\0\0\0\x18ftypisom');
  return bytes;
}

function stored(server: Standin, url: string): Uint8Array {
  return server.world.files.get(url.replace('/media/', '')) ?? new Uint8Array();
}

function digest(bytes: Uint8Array): string {
  return createHash('sha256').update(bytes).digest('hex');
}

test('a large film arrives byte for byte though the connection keeps failing', async ({
  member,
  server,
  faults,
}) => {
  const phone = await member('林汐');
  faults.cut({ path: `${UPLOAD}/init`, times: 1 });
  faults.cut({ path: `${UPLOAD}/part`, times: 3 });
  faults.loseReply({ path: `${UPLOAD}/part`, times: 5 });
  faults.loseReply({ path: `${UPLOAD}/complete`, times: 1 });
  const bytes = film(60 * MIB + 7);

  const { url, error, reports } = await upload(phone, 'uploadVideo', '檀园.mp4', bytes);
  expect(error).toBe('');
  expect(digest(stored(server, url))).toBe(digest(bytes));
  expect(reports.every((one) => one.loaded <= one.total && one.speed >= 0)).toBe(true);
  expect(reports.slice(-2)).toMatchObject([
    { percent: 100, stage: 'complete', done: false },
    { percent: 100, done: true },
  ]);
});

test('a server that takes no parts gets the film whole', async ({ member, server, faults }) => {
  const phone = await member('林汐');
  faults.fail(404, { path: `${UPLOAD}/init` });
  faults.cut({ path: UPLOAD, times: 2 });
  const bytes = film(2 * MIB);

  const { url, reports } = await upload(phone, 'uploadVideo', 'a.mp4', bytes);
  expect(digest(stored(server, url))).toBe(digest(bytes));
  expect(reports.at(-1)).toMatchObject({ loaded: bytes.length, percent: 100, done: true });
});

test('cancelling ends the newest upload, also after an older one has ended', async ({
  member,
  server,
  faults,
}) => {
  const phone = await member('林汐');
  const asked = (step: string) =>
    expect.poll(() => server.requests.some(({ what }) => what === `POST ${UPLOAD}${step}`));

  const letOlderGo = faults.hold({ path: UPLOAD, times: 1 });
  const older = upload(phone, 'uploadVideo', 'small.mp4', film(1000));
  await asked('').toBe(true);
  faults.hold({ path: `${UPLOAD}/part` });
  const newer = upload(phone, 'uploadVideo', 'large.mp4', film(20 * MIB));
  await asked('/part').toBe(true);
  letOlderGo();
  expect((await older).url).toContain('/media/');

  await phone.page.evaluate(() => (globalThis as unknown as { G: App }).G.API?.cancelUpload());
  expect((await newer).error).toBe('上传已取消');
  await asked('/cancel').toBe(true);
});

test('a song travels as a smaller MP3 that sounds the same', async ({ member, server }) => {
  const phone = await member('林汐');
  const { url } = await upload(phone, 'uploadAudio', '晚风.wav', tone(440, 10));
  const mp3 = stored(server, url);
  expect(mp3.length).toBeLessThan(130_000);
  expect(server.requests.find(({ what }) => what.endsWith('/init'))?.body).toEqual({
    type: 'audio/mpeg',
    size: mp3.length,
    filename: expect.stringMatching(/^audio_\d{13}\.mp3$/),
  });

  const heard = await phone.page.evaluate(async (address) => {
    const file = await (await fetch(address)).arrayBuffer();
    const sound = await new OfflineAudioContext(1, 1, 44_100).decodeAudioData(file);
    const second = sound.getChannelData(0).subarray(5 * 44_100, 6 * 44_100);
    const rises = second.filter((one, i) => one >= 0 && (second[i - 1] ?? 0) < 0).length;
    return { seconds: sound.duration, pitch: rises, loudness: Math.max(...second.slice(0, 9000)) };
  }, url);
  expect(heard.seconds).toBeCloseTo(10, 0);
  expect(Math.abs(heard.pitch - 440)).toBeLessThan(3);
  expect(heard.loudness).toBeCloseTo(0.5, 1);
});

/** A WAV file with one clear tone of half the full loudness. */
function tone(pitch: number, seconds: number): Buffer {
  const rate = 44_100;
  const samples = Int16Array.from({ length: rate * seconds }, (_, i) =>
    Math.round(16_384 * Math.sin((2 * Math.PI * pitch * i) / rate)),
  );
  const head = Buffer.alloc(44);
  head.write('RIFF    WAVEfmt ');
  head.writeUInt32LE(36 + samples.byteLength, 4);
  head.writeUInt32LE(16, 16);
  head.writeUInt16LE(1, 20);
  head.writeUInt16LE(1, 22);
  head.writeUInt32LE(rate, 24);
  head.writeUInt32LE(rate * 2, 28);
  head.writeUInt16LE(2, 32);
  head.writeUInt16LE(16, 34);
  head.write('data', 36);
  head.writeUInt32LE(samples.byteLength, 40);
  return Buffer.concat([head, Buffer.from(samples.buffer)]);
}
