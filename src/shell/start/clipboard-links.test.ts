import { expect, test, vi } from 'vitest';
import { copyText } from '../phone/copy';
import { checkClipboardPost } from './clipboard-links';

vi.mock('../frame/toast', () => ({ toast: vi.fn() }));

let clipboard = '';
const copy = (text: string): boolean => {
  clipboard = text;
  return true;
};
vi.stubGlobal('QNLNative', { copy, readClipboard: () => clipboard });
const openQuiz = vi.fn();
vi.stubGlobal('document', { getElementById: () => null, querySelector: () => null });
vi.stubGlobal('window', { QNL_OPEN_QUIZ: openQuiz });

test('an invitation that was copied elsewhere opens once, and never the one copied here', () => {
  vi.useFakeTimers();
  const comeBack = (): void => {
    checkClipboardPost();
    vi.runAllTimers();
  };
  copyText('来答题：https://quenlo.example/i/qinv_mine00001');
  comeBack();
  expect(openQuiz).not.toHaveBeenCalled();

  clipboard = '一起来 qinv_friend0001';
  comeBack();
  comeBack();
  expect(openQuiz.mock.calls).toEqual([['qinv_friend0001']]);
});
