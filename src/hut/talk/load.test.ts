import { afterEach, expect, test, vi } from 'vitest';
import { API } from '../../core/api';
import { Store } from '../../core/document/store';
import { settleMeals } from '../kitchen/meals';
import { mergeCopy } from '../state/merge';
import { ensure } from '../state/state';
import { loadChat, loadStatusOnly, renewStatus } from './load';
import { chatRules, openChat } from './open';
import { chatPage } from './pages';
import { chatRemaining } from './status';
import { chatUi } from './ui';

vi.mock('../../shell/page/render');
vi.stubGlobal('HTMLTextAreaElement', class {});
vi.stubGlobal('document', { getElementById: () => null });
afterEach(() => void vi.restoreAllMocks());

test('a list of talks that did not come in does not shut the talk that has', async () => {
  vi.spyOn(API, 'isRemote').mockReturnValue(true);
  vi.spyOn(API, 'aiHistory').mockResolvedValue({ messages: [] });
  vi.spyOn(API, 'aiProactive').mockResolvedValue({ skipped: true });
  let fail = (_: Error): void => {};
  const slow = new Promise<never>((_, reject) => {
    fail = reject;
  });
  vi.spyOn(API, 'aiStatus')
    .mockReturnValueOnce(slow)
    .mockResolvedValue({ enabled: true, configured: true, eligible: true });

  const list = loadStatusOnly();
  await loadChat();
  fail(new Error('连不上'));
  await list;
  expect(chatUi()).toMatchObject({ error: '', status: { enabled: true } });
});

test('who has used up a day of words may talk again once the server begins another', async () => {
  const { me } = Store.get();
  me.serverDay = '2026-3-2';
  const used = { enabled: true, configured: true, eligible: true, usage: { remaining: 0 } };
  vi.spyOn(API, 'isRemote').mockReturnValue(true);
  const ask = vi.spyOn(API, 'aiStatus').mockImplementationOnce(async () => {
    // The answer was under way at midnight.
    me.serverDay = '2026-3-3';
    return used;
  });
  ensure().pane = 'chat';
  await loadStatusOnly();
  expect(chatRemaining(chatUi().status)).toBe(0);

  ask.mockResolvedValue({ ...used, usage: { remaining: 30 } });
  renewStatus();
  await vi.waitFor(() => expect(chatRemaining(chatUi().status)).toBe(30));
  renewStatus();
  expect(ask).toHaveBeenCalledTimes(2);
});

test('no word about hunger greets somebody whose last words were desperate', async () => {
  vi.useFakeTimers({ now: new Date('2026-03-02T20:00') });
  vi.spyOn(API, 'isRemote').mockReturnValue(true);
  vi.spyOn(API, 'aiStatus').mockResolvedValue({});
  const hut = ensure();
  Object.assign(hut, { named: true, roomStart: Date.now() - 86_400_000, fridge: [] });
  settleMeals(hut);
  for (const [said, greeted] of [
    ['撑不下去了', false],
    ['晚上好呀', true],
  ] as const) {
    const messages = [{ r: 'u', text: said, ts: 5 }];
    vi.spyOn(API, 'aiHistory').mockResolvedValue({ messages });
    await loadChat();
    expect(hut.chatMsgs.some(({ local }) => local)).toBe(greeted);
  }
  Object.assign(hut, { chatMsgs: [] });
  vi.useRealTimers();
});

test('words without an answer when the app ended stand in the field if they never reached her, and only then', async () => {
  vi.spyOn(API, 'isRemote').mockReturnValue(true);
  vi.spyOn(API, 'aiStatus').mockResolvedValue({});
  vi.spyOn(API, 'aiProactive').mockResolvedValue({ skipped: true });
  const history = vi.spyOn(API, 'aiHistory');
  const said = { r: 'u', text: '今天看到了海', ts: 5 } as const;
  const heard = { ...said, ts: 6 };
  const hut = ensure();
  for (const [messages, draft, found] of [
    [[], '', '今天看到了海'],
    [[], '还有船', '今天看到了海\n还有船'],
    [[], '今天看到了海', '今天看到了海'],
    [[heard], '还有船', '还有船'],
    [[heard], '今天看到了海\n还有船', '还有船'],
  ] as const) {
    Object.assign(hut, { chatMsgs: [{ r: 'a', text: '在。', ts: 4 }, said], chatDraft: draft });
    history.mockResolvedValue({ messages });
    await loadChat();
    expect(hut.chatDraft).toBe(found);
  }

  // She never answered them. What begins with the same words is new all the same.
  hut.chatDraft = '今天看到了海鸥';
  await loadChat();
  expect(hut.chatDraft).toBe('今天看到了海鸥');
});

test('the rules greet whoever opens the talk, unless another phone tells that they are switched off', () => {
  const hut = ensure();
  const isGreeted = () => chatPage().text.includes('我已知悉');
  openChat('phone');
  expect(isGreeted()).toBe(true);
  mergeCopy(hut, { chatRulesSkip: true });
  expect(isGreeted()).toBe(false);
  chatRules();
  expect(isGreeted(), 'who asks for them reads them').toBe(true);
  openChat('phone');
  mergeCopy(hut, { chatRulesSkip: false });
  expect(isGreeted(), 'nor do they come up over who writes already').toBe(false);
});
