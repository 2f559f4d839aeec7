import { afterEach, expect, test, vi } from 'vitest';
import { WEB } from '../base/settings';
import { connection } from '../server/connection';
import { isGifUrl, MEDIA_V, mediaUrl, posterUrl } from './media-address';

afterEach(() => {
  connection.base = '';
  vi.unstubAllEnvs();
  vi.resetModules();
});

test('a stored reference becomes the address to load', () => {
  const base = 'https://server.example';
  const rows: [string | null, string][] = [
    ['/media/i_1.jpg', `${base}/media/i_1.jpg?v=${MEDIA_V}`],
    ['/media/a.jpg?v=3&x=1', `${base}/media/a.jpg?v=${MEDIA_V}&x=1`],
    ['/media/a.jpg?x=1', `${base}/media/a.jpg?x=1&v=${MEDIA_V}`],
    ['HTTPS://old.example/media/a.jpg', `HTTPS://old.example/media/a.jpg?v=${MEDIA_V}`],
    ['https://elsewhere.example/a.jpg', 'https://elsewhere.example/a.jpg'],
    ['javascript:alert(1)', `${base}/javascript:alert(1)`],
    ['@evil.example/x.png', `${base}/@evil.example/x.png`],
    ['.evil.example/x.png', `${base}/.evil.example/x.png`],
    ['blob:x/media/', 'blob:x/media/'],
    ['data:image/png;base64,AA', 'data:image/png;base64,AA'],
    [null, ''],
  ];
  connection.base = base;
  for (const [reference, address] of rows) {
    expect(mediaUrl(reference)).toBe(address);
    expect(mediaUrl(address)).toBe(address);
  }
  connection.base = '';
  expect(mediaUrl('/media/i_1.jpg')).toBe(`${WEB}/media/i_1.jpg?v=${MEDIA_V}`);
});

test('addresses of the former image host lead to the server', async () => {
  vi.stubEnv('VITE_CDN', 'https://cdn.example');
  vi.stubEnv('VITE_CDN_MEDIA', '{"i_1.jpg":"Ab12345678"}');
  const loadNow = () => import('./media-address');
  const old = 'https://CDN.example/s/Ab12345678?w=9';
  const { mediaUrl: url } = await loadNow();
  expect(url(old)).toBe(`${WEB}/media/i_1.jpg?v=${MEDIA_V}`);
  expect(url('https://cdn.example/s/unknown')).toBe('https://cdn.example/s/unknown');

  vi.stubEnv('VITE_USE_CDN_IMAGES', '1');
  vi.resetModules();
  expect((await loadNow()).mediaUrl('/media/i_1.jpg')).toBe('https://cdn.example/s/Ab12345678');
});

test('GIFs and their stills', () => {
  const rows: [string, boolean, string][] = [
    ['x.GIF?a=1', true, 'x_poster.jpg?a=1'],
    ['a.gifx', false, 'a.gifx'],
    ['data:image/gif;base64,AA', true, 'data:image/gif;base64,AA'],
  ];
  for (const [reference, isGif, still] of rows) {
    expect([isGifUrl(reference), posterUrl(reference)]).toEqual([isGif, still]);
  }
});
