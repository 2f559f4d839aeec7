import { expect, test, vi } from 'vitest';
import { ensure } from '../state/state';
import { addMessage, timeOfNext } from './messages';

vi.mock('../../shell/page/render');

test('what is said now stands last, also on a phone whose clock runs slow', () => {
  addMessage({ r: 'a', text: '你来啦', ts: Date.now() + 300_000 });
  addMessage({ r: 'u', text: '我来了', ts: timeOfNext() });
  addMessage({ r: 'a', text: '我在听', ts: timeOfNext() });
  expect(ensure().chatMsgs.map(({ text }) => text)).toEqual(['你来啦', '我来了', '我在听']);
});
