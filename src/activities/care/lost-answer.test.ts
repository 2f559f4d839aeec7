import { expect, test, vi } from 'vitest';
import { ApiError } from '../../core/request';
import { sendOnce } from './lost-answer';

vi.mock('../../shell/render');

test('strangers read nothing twice, also when the app ended before the answer came', async () => {
  const list: { text: string; ts: number }[] = [];
  const sent: string[] = [];
  const tap = (text: string, answer: () => Promise<null>) => {
    const send = () => {
      sent.push(text);
      return answer();
    };
    return sendOnce({ text, send, look: async () => list });
  };
  void tap('风很大', () => new Promise(() => {}));
  list.push({ text: '风很大', ts: Date.now() });
  expect(await tap('风很大', async () => null)).toBe(list[0]);
  expect(sent).toEqual(['风很大']);

  // Whoever writes the same again on another day means it.
  list[0] = { text: '风很大', ts: Date.now() - 60_000 };
  await tap('风很大', async () => null);

  // The same words of somebody else, a day after an attempt that never arrived, are not the member's.
  vi.useFakeTimers({ now: Date.now() });
  await expect(tap('晚安', () => Promise.reject(new Error()))).rejects.toThrow();
  vi.advanceTimersByTime(86_400_000);
  list.push({ text: '晚安', ts: Date.now() - 60_000 });
  expect(await tap('晚安', async () => null)).toBeNull();
  vi.useRealTimers();

  const refusal = new ApiError('今天的次数已用完', 429, {});
  await expect(tap('雪', () => Promise.reject(refusal))).rejects.toBe(refusal);
  expect(sent).toEqual(['风很大', '风很大', '晚安', '晚安', '雪']);
});
