import { existsSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { type App, refuse } from './http';
import type { World } from './world';

const FOLDER = join(import.meta.dirname, 'media');

/** What a file is stands in its first bytes; names and headers of uploads prove nothing. */
const KINDS: readonly { at?: number; begins: string; type: string; name: string }[] = [
  { begins: 'ffd8ff', type: 'image/jpeg', name: 'i.jpg' },
  { begins: '89504e47', type: 'image/png', name: 'i.png' },
  { begins: '47494638', type: 'image/gif', name: 'i.gif' },
  { at: 8, begins: '57454250', type: 'image/webp', name: 'i.webp' },
  { at: 8, begins: '57415645', type: 'audio/wav', name: 'a.wav' },
  { begins: '494433', type: 'audio/mpeg', name: 'a.mp3' },
  { begins: 'fffb', type: 'audio/mpeg', name: 'a.mp3' },
  { begins: 'fff3', type: 'audio/mpeg', name: 'a.mp3' },
  { begins: 'fff1', type: 'audio/aac', name: 'a.aac' },
  { begins: '4f676753', type: 'audio/ogg', name: 'a.ogg' },
  { begins: '664c6143', type: 'audio/flac', name: 'a.flac' },
  { begins: '1a45dfa3', type: 'video/webm', name: 'v.webm' },
  { at: 4, begins: '667479704d3441', type: 'audio/mp4', name: 'a.m4a' },
  { at: 4, begins: '66747970', type: 'video/mp4', name: 'v.mp4' },
];

function kindOf(bytes: Uint8Array) {
  const start = Buffer.from(bytes.subarray(0, 16)).toString('hex');
  return KINDS.find((kind) => start.startsWith(kind.begins, 2 * (kind.at ?? 0)));
}

/** Keeps an uploaded file and gives its address. */
export function keepFile(world: World, bytes: Uint8Array): string {
  const kind = kindOf(bytes) ?? refuse(415, '这个文件的格式暂不支持');
  const name = kind.name.replace('.', `${world.nextId('_')}.`);
  world.files.set(name, bytes);
  return `/media/${name}`;
}

async function fileOf(world: World, name: string): Promise<Uint8Array | undefined> {
  const kept = world.files.get(name);
  if (kept) return kept;
  const path = join(FOLDER, name);
  return /^[\w.-]+$/.test(name) && existsSync(path) ? readFile(path) : undefined;
}

export function mediaRoutes(app: App, world: World): void {
  app.get('/media/:name', async (c) => {
    const name = c.req.param('name');
    const still = name.match(/^(.+)_poster\.jpg$/)?.[1];
    const moving = still && (await fileOf(world, `${still}.gif`));
    const bytes = moving ? firstFrame(moving) : await fileOf(world, name);
    if (!bytes) return c.body(null, 404);

    const type = kindOf(bytes)?.type ?? 'application/octet-stream';
    const headers = {
      'Content-Type': type,
      'Accept-Ranges': 'bytes',
      'Cache-Control': 'public, max-age=86400',
    };
    const range = c.req.header('Range')?.match(/^bytes=(\d*)-(\d*)$/);
    if (!range || (!range[1] && !range[2])) return c.body(Buffer.from(bytes), 200, headers);
    const last = bytes.length - 1;
    const from = range[1] ? Number(range[1]) : Math.max(0, bytes.length - Number(range[2]));
    const to = range[1] && range[2] ? Math.min(last, Number(range[2])) : last;
    if (from > to) return c.body(null, 416, { 'Content-Range': `bytes */${bytes.length}` });
    return c.body(Buffer.from(bytes.subarray(from, to + 1)), 206, {
      ...headers,
      'Content-Range': `bytes ${from}-${to}/${bytes.length}`,
    });
  });
}

/** A GIF that ends after its first picture stands still: the poster of every moving one. */
function firstFrame(gif: Uint8Array): Uint8Array {
  const colours = (flags: number) => (flags & 0x80 ? 3 * 2 ** ((flags & 7) + 1) : 0);
  let at = 13 + colours(gif[10] ?? 0);
  const skipBlocks = () => {
    while (gif[at]) at += (gif[at] ?? 0) + 1;
    at++;
  };
  while (gif[at] === 0x21) {
    at += 2;
    skipBlocks();
  }
  if (gif[at] !== 0x2c) return gif;
  at += 10 + colours(gif[at + 9] ?? 0) + 1;
  skipBlocks();
  return Buffer.concat([gif.subarray(0, at), Uint8Array.of(0x3b)]);
}
