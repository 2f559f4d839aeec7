import { expect, test } from 'vitest';
import { type ListenMessage, mergeChat, removedFrom, timeShort } from './chat';
import { pace } from './pace';
import { inOwnSong, likely, narrowed, normalizeServerPos } from './timeline';
import { trackUrl, withoutRetired } from './track';
import { uploadTrouble } from './upload-trouble';

const song = (duration: number, id = '', url = '') => ({
  id,
  url,
  duration,
  title: '',
  by: '',
  uid: '',
});

test('a place past the end of a song is one in a later song', () => {
  const queue = [song(200), song(100), song(300)];
  const places = [
    [1, 250],
    [0, 0],
    [2, 300],
    ['x', -4],
  ].map(([index, position]) => normalizeServerPos(queue, index, position));
  expect(places.map(({ index, position }) => `${index}:${position}`)).toEqual([
    '2:150',
    '0:0',
    '0:0',
    '0:0',
  ]);
  expect(normalizeServerPos([song(10), song(0)], 0, 25)).toEqual({ index: 1, position: 15 });
  expect(normalizeServerPos([song(1)], 0, 1e9).index).toBe(0);
});

test('of all replies together it is known best when a song began', () => {
  const slow = { from: 1000, to: 4000 };
  const quick = { from: 3800, to: 3900 };
  expect(likely(slow)).toBe(3900);
  expect(narrowed(slow, quick)).toEqual(quick);
  expect(narrowed(quick, slow)).toEqual(quick);
  // The song was begun anew.
  expect(narrowed(quick, { from: 9000, to: 9100 })).toEqual({ from: 9000, to: 9100 });
});

test('phone and server may be one song apart while the song changes, and no longer', () => {
  const queue = [song(30), song(40), song(50)];
  const at = (own: [number, number], server: [number, number]) =>
    inOwnSong(
      queue,
      { index: own[0], position: own[1] },
      { index: server[0], position: server[1] },
    );
  expect(at([0, 29.5], [1, 0.25])).toBe(30.25);
  expect(at([1, 0.25], [0, 29.5])).toBe(-0.5);
  expect(at([2, 49.5], [0, 0.25])).toBe(50.25);
  expect(at([0, 20], [1, 0.25])).toBeNull();
  expect(at([1, 12], [1, 30])).toBe(30);
});

test('a player is brought back by its pace, and left alone when it is there', () => {
  expect([0.03, -0.03, 0.005].map((ahead) => pace(ahead, 1))).toEqual([1, 1, 1]);
  expect(pace(3, 1)).toBeCloseTo(0.94);
  expect(pace(-3, 1)).toBeCloseTo(1.06);
  expect(pace(-0.03, 1.01)).toBeGreaterThan(1);
  expect(pace(0.005, 0.99)).toBe(1);
});

test('official songs come with the app, others from the server', () => {
  const addresses = [
    song(1, 'sv-v2-dusk', '/media/x.mp3'),
    song(1, 'classic-2', 'x'),
    song(1, 'constructor', 'a_1.mp3'),
    song(1, 'q1', '/media/a.mp3'),
    song(1, 'u1', 'blob:x'),
  ].map(trackUrl);
  expect(addresses).toEqual([
    'sv-bgm-v2-dusk.mp3',
    'bgm-listen-a.wav',
    '/media/a_1.mp3',
    '/media/a.mp3',
    'blob:x',
  ]);
  const kept = withoutRetired([
    song(9, 'q'),
    song(9, 'a', 'Thanks-BGM.wav'),
    song(9, 'u', 'blob:of-a-former-page'),
  ]);
  expect(kept.map(({ id, duration }) => `${id} ${duration}`)).toEqual(['q 9', 'local-2 34']);
});

test('a full room forgets its oldest lines for good, and tells nothing twice', () => {
  const line = (ts: number, more: Partial<ListenMessage> = {}): ListenMessage => ({
    id: `s${ts}`,
    uid: 'u1',
    name: '',
    text: `${ts}`,
    ts,
    photo: '',
    ...more,
  });
  const sent = Array.from({ length: 50 }, (_, i) => line(i + 1));
  const own = line(60, { id: 'm60', unsent: true });
  const room = mergeChat(sent, [own]);
  expect(room).toHaveLength(50);
  expect(mergeChat(room, sent)).toEqual(room);
  // Only the answer was lost: the line has arrived.
  const arrived = mergeChat(room, [line(61, { text: '60' })]);
  expect(arrived.at(-1)).toMatchObject({ id: 's61' });
  expect(arrived.filter(({ text }) => text === '60')).toHaveLength(1);
  // A line that the server tells twice is one line, and answers for one.
  const once = mergeChat(
    [own, line(62, { id: 'm62', text: '60', unsent: true })],
    [...[1, 2].map(() => line(61, { text: '60' }))],
  );
  expect(once.map(({ id }) => id).join()).toBe('m62,s61');
  // Whoever says the same again is not taken for the line before.
  const again = [line(59, { text: '60' }), own];
  expect(mergeChat(again, again.slice(0, 1))).toEqual(again);
  // An own line is known before what others have said meanwhile.
  const talk = [line(1), line(2), line(3), line(4)];
  const early = mergeChat([...talk.slice(0, 1), ...talk.slice(2, 3), own], talk);
  expect(early.map(({ text }) => text).join()).toBe('1,2,60,3,4');
  // What operators have removed goes; what is too old for the server's list, or never reached it, stays.
  const removed = (told: ListenMessage[]) => [...removedFrom([...talk, own], told)].join();
  expect(removed([line(2), line(4)])).toBe('s3');
  expect(removed([line(3)])).toBe('s4');
  expect(removed([])).toBe('');
  // Without ids, author and time tell lines apart.
  const bare = [line(1, { id: '' }), line(1, { id: '', uid: 'u2' })];
  expect(mergeChat(bare, bare)).toEqual(bare);
  expect(timeShort(new Date(2026, 2, 5, 9, 7).getTime())).toBe('03-05 09:07');
});

test('why a song did not arrive is said in the first words that fit', () => {
  const long = '审核没有通过'.repeat(9);
  const said = [
    '会话已过期',
    '上传会话已过期，请重新上传',
    '磁盘空间不足',
    '分片 3 未上传',
    '这个文件没有音轨',
    'Request timed out',
    'Failed to fetch',
    '每天只能点三首歌',
    long,
    'boom',
  ].map((message) => uploadTrouble(new Error(message)));
  expect(said).toEqual([
    '登录状态已失效，请重新登录后再上传',
    '上传中途断开了，请重新选择这个音频再传一次',
    '服务器存储空间不足，请稍后再试',
    '上传中途断开了，请重新选择这个音频再传一次',
    '这个文件没有音轨',
    '上传超时了，请换一个网络再试',
    '网络连接中断，请检查网络后重试',
    '每天只能点三首歌',
    '上传失败，请稍后重试',
    '上传失败，请稍后重试',
  ]);
});
