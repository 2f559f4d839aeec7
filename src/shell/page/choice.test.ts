/*
 * Drives choice with a fake switch and promises that the test settles by hand, so answers can come
 * after further taps or a change of account. In remote mode a call shows its value and queues its
 * answer synchronously, so `answers` is in the order of the taps.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { API } from '../../core/api';
import { leaveAccount } from '../sync/leave-account';
import { choice } from './choice';

vi.mock('../frame/toast');
vi.stubGlobal('HTMLInputElement', class {});
vi.stubGlobal('document', { getElementById: () => null });

afterEach(() => {
  API.mode = 'mock';
});

/** A switch, and a server that answers when it is told to. */
function setUp() {
  const answers: { take(held?: boolean): void; refuse(): void }[] = [];
  const screen = { shown: false };
  const choose = choice<boolean>({
    read: () => screen.shown,
    show: (value) => {
      screen.shown = value;
    },
    send: () =>
      new Promise((take, reject) => {
        answers.push({ take, refuse: () => reject(new Error('refused')) });
      }),
    otherwise: '',
  });
  API.mode = 'remote';
  return { screen, answers, choose };
}

test('quick taps end where the last one meant, or with what the server holds when it refuses that', async () => {
  const { screen, answers, choose } = setUp();
  const taps = [choose(true), choose(false), choose(true)];
  for (const answer of answers.slice(0, 2)) answer.take();
  // The two answers taken carry no value, so what was sent counts as held: first true, then false.
  // The third is refused, and the screen falls back to false.
  answers[2]?.refuse();
  expect(screen.shown).toBe(true);
  await Promise.all(taps);
  expect(screen.shown).toBe(false);
});

test('an answer to the last account says nothing of what the next one has chosen', async () => {
  const { screen, answers, choose } = setUp();
  const first = choose(true);
  leaveAccount();
  screen.shown = false;
  const second = choose(true);
  // This tap belongs to the map dropped with the old account, so its late yes does not become the
  // value to fall back to.
  answers[0]?.take();
  await first;
  answers[1]?.refuse();
  await second;
  expect(screen.shown).toBe(false);
});
