import { beforeEach, expect, test, vi } from 'vitest';
import { blankChat } from '../core/base/blank';
import { Store } from '../core/document/store';
import { ui } from '../shell/state/ui';
import { playMsgSound } from './message-sound';
import { notifyNew } from './notify';

vi.mock('./message-sound');
vi.mock('../shell/frame/toast');

/** A phone in the background, where every announcement becomes a notice of the system. */
const notify = vi.fn();
vi.stubGlobal('QNLNative', { notify });
vi.stubGlobal('document', { hidden: true });

const chat = { ...blankChat(), id: 'd1', name: '阿檀的猫' };
const notices = () => notify.mock.calls.map(([, body]) => body);

beforeEach(() => {
  vi.useFakeTimers({ now: 600_000 });
  notify.mockClear();
  delete ui.notifiedMsg;
  Store.data = null;
  Store.resetAccount();
  Store.get().settings.notify = true;
});

test('a message is announced once, by its key or by its words within the minute', () => {
  notifyNew(chat, '晚安', 'm1');
  notifyNew(chat, '晚安', 'm1');
  notifyNew({ ...chat, id: 'd2' }, '晚安', 'm1');
  expect(notices()).toEqual(['晚安', '晚安']);

  const long = '一'.repeat(41);
  notifyNew(chat, long);
  notifyNew(chat, `${long}？`);
  vi.advanceTimersByTime(60_000);
  notifyNew(chat, long);
  expect(notices().slice(2)).toEqual([`${'一'.repeat(40)}…`, `${'一'.repeat(40)}…`]);
});

test('nothing is announced that the member does not want to hear', () => {
  notifyNew({ ...chat, muted: true }, '晚安', 'm1');
  Store.get().settings.notify = false;
  notifyNew(chat, '晚安', 'm1');
  expect(notices()).toEqual([]);
});

test('the memory of what was announced keeps the newest', () => {
  for (let i = 0; i <= 200; i++) notifyNew(chat, '在吗', `m${i}`);
  expect(Object.keys(ui.notifiedMsg ?? {})).toHaveLength(160);
  notify.mockClear();
  for (const key of ['m41', 'm40']) notifyNew(chat, '在吗', key);
  expect(notices()).toEqual(['在吗']);
});

test('news in many chats at once sound once', () => {
  vi.stubGlobal('document', { hidden: false });
  for (const later of [0, 0, 0, 5000]) {
    vi.advanceTimersByTime(later);
    notifyNew({ ...chat, id: `d${Math.random()}` }, '在吗', 'm1');
  }
  expect(playMsgSound).toHaveBeenCalledTimes(2);
  vi.stubGlobal('document', { hidden: true });
});
