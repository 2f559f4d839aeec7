import { afterEach, expect, test, vi } from 'vitest';
import { closedBox } from '../activities/quiz/screens/parts';
import { wayLines } from '../season/home/home-pane';
import { renderActivity } from './hub-page';
import { renderSupport } from './welfare/page';

afterEach(() => void vi.useRealTimers());

const VOTES = ['为你的家乡或想去的省份投一票', '投票助力家乡上榜', '投票助力家乡'];
const QUIZ = ['开始挑战', '开始后再来'];

test.each([
  ['2026-12-05T11:59:59+08:00', [...VOTES, ...QUIZ]],
  ['2026-12-05T12:00:00+08:00', QUIZ],
  ['2026-12-28T23:59:59+08:00', QUIZ],
  ['2026-12-29T00:00:00+08:00', []],
])('at %s members are invited to what still goes on', (now, invitations) => {
  vi.useFakeTimers({ now: new Date(now) });
  const pages = [renderActivity(), renderSupport(), closedBox()].map(({ text }) => text);
  pages.push(wayLines().travel);
  const found = [...VOTES, ...QUIZ].filter((words) => pages.some((page) => page.includes(words)));
  expect(found).toEqual(invitations);
});
