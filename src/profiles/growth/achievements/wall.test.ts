import { beforeEach, expect, test, vi } from 'vitest';
import { API } from '../../../core/api';
import { DAY } from '../../../core/base/time';
import { Store } from '../../../core/document/store';
import { leaveAccount } from '../../../shell/sync/leave-account';
import { openAchWall } from './wall';

const dialogs = vi.hoisted((): { title: string; isOpen: boolean }[] => []);
vi.mock('../../../shell/frame/toast');
vi.mock('../../../shell/frame/overlay', () => ({
  isCurrentOverlay: (dialog: (typeof dialogs)[number]) => dialog.isOpen,
}));
vi.mock('../../../shell/frame/dialog', () => ({
  openDialog({ title }: { title: string }) {
    const dialog = { title, isOpen: true };
    dialogs.push(dialog);
    return dialog;
  },
}));

vi.stubGlobal('HTMLInputElement', class {});
vi.stubGlobal('document', { getElementById: () => null });

/** The server's answers, which come when the test gives them. */
const asked: ((reply: unknown) => void)[] = [];

beforeEach(() => {
  dialogs.length = 0;
  asked.length = 0;
  API.mode = 'remote';
  API.token = 'u1';
  Store.resetAccount();
  Store.get().users = { u2: { name: '竹里' }, u3: { name: '砚秋' } };
  vi.spyOn(API, 'user').mockImplementation(() => new Promise((answer) => asked.push(answer)));
});

test('a wall comes up to date while it is open, and never by itself', async () => {
  const titles = () => dialogs.map(({ title }) => title);
  const close = () => Object.assign(dialogs.at(-1) ?? {}, { isOpen: false });
  const answer = async () => {
    asked.at(-1)?.({ achievements: [] });
    await new Promise(setImmediate);
  };
  openAchWall('u2');
  close();
  await answer();
  expect(titles()).toEqual(['竹里的成就墙']);

  openAchWall('u3');
  close();
  // Opened again before the answer has come.
  openAchWall('u3');
  expect(asked).toHaveLength(2);
  await answer();
  expect(titles().slice(1)).toEqual(Array(3).fill('砚秋的成就墙'));
});

test('the next account asks for a wall that the last one did not wait for', () => {
  openAchWall('u2');
  leaveAccount();
  openAchWall('u2');
  expect(asked).toHaveLength(2);
});

test('a phone whose clock was set back still learns what is new', () => {
  Store.get().users.u2 = { name: '竹里', _achFetchedAt: Date.now() + DAY };
  openAchWall('u2');
  expect(asked).toHaveLength(1);
});
