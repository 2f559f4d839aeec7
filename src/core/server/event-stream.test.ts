import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { G } from '../base/app';
import { deliver } from './event-stream';

const calls: [name: string, ...input: unknown[]][] = [];

beforeEach(() => {
  calls.length = 0;
  vi.useFakeTimers({ now: 1_700_000_000_000, toFake: ['Date'] });
  vi.stubGlobal('QNLNative', { deviceId: () => 'this-phone' });
  G.QNL = new Proxy(
    {},
    {
      get:
        (_, name) =>
        (...input: unknown[]) =>
          void calls.push([String(name), ...input]),
    },
  );
  G.toast = (message) => void calls.push(['toast', message]);
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  G.QNL = {};
});

const DEVICE_BANNED =
  '该设备已被官方风控封禁，设备上的相关账号已关联处罚。如认为误判，请在登录页提交申诉。';

test('each event reaches its handler with the arguments in their order', () => {
  const content = {
    ...{ id: 'm1', clientId: 'c1', text: '', sticker: '/media/s_1.gif' },
    ...{ video: '/media/v.mp4', duration: 9, audio: '/media/a.mp3', audioDuration: 4 },
  };
  const sender = { from: 'u7', fromName: '', name: '阿檀', fromAvatar: 2 };
  const message = { type: 'message', chatId: 'd_7', members: 3, animated: 'true', ...content };
  const read = { uid: 'u7', name: '阿檀', avatar: 2, photo: '', image: '', animated: false };
  const rows: [event: object, call: unknown[] | null][] = [
    [{ ...message, ...sender, ts: 5 }, ['onNewMessage', 'd_7', { ...content, ...read, ts: 5 }, 3]],
    [
      { ...message, ...sender },
      ['onNewMessage', 'd_7', { ...content, ...read, ts: 1_700_000_000_000 }, 3],
    ],
    [{ type: 'commentDel', postId: 'p1', tsList: [1, 2] }, ['onCommentDel', 'p1', 0, [1, 2]]],
    [
      { type: 'postReview', id: 'p1', ok: false, gain: 5 },
      ['onPostReview', { id: 'p1' }, false, 5, '', 0, 60],
    ],
    [
      { type: 'follow', user: { uid: 'u7' }, mutual: true },
      ['onFollow', { uid: 'u7' }, 1_700_000_000_000, true, true, ''],
    ],
    [{ type: 'flowerWallet', flowers: 0 }, ['onFlowerWallet', 0, null, null]],
    [{ type: 'deviceBan', deviceId: 'other-phone' }, null],
    [{ type: 'deviceBan', deviceId: 'this-phone' }, ['onKick', DEVICE_BANNED, 'device']],
    [{ type: 'minorForce', forced: true }, ['toast', '平台已强制开启未成年人保护模式']],
    [{ type: 'constructor' }, null],
    [{ postId: 'p1' }, null],
  ];
  for (const [event, call] of rows) {
    calls.length = 0;
    deliver(JSON.stringify(event));
    expect(calls).toEqual(call ? [call] : []);
  }
  calls.length = 0;
  for (const data of ['', '{', 'null', '[{"type":"meRefresh"}]']) deliver(data);
  expect(calls).toEqual([]);
});
