import { expect, test, vi } from 'vitest';
import { API } from '../core/api';
import { belongings } from '../shell/state/belongings';
import { loadStickers, stickerPool } from './sticker-pool';

test('whoever signs in while the last member still waits for stickers gets their own', async () => {
  vi.spyOn(API, 'isRemote').mockReturnValue(true);
  const answers: ((reply: unknown) => void)[] = [];
  vi.spyOn(API, 'stickers').mockImplementation(() => new Promise((answer) => answers.push(answer)));
  API.token = 'last';
  const late = loadStickers();
  API.token = 'next';
  for (const letGo of belongings) letGo();
  const now = loadStickers();
  answers[0]?.({ mine: [{ url: '/media/last.png' }] });
  await late;
  answers[1]?.({ mine: [{ url: '/media/next.png' }] });
  await now;
  expect(stickerPool()?.waiting).toEqual(['/media/next.png']);
});
