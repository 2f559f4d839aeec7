import { expect, test } from 'vitest';
import { cells } from './engine/boards.fixture';
import { game } from './game';
import { noTargetReason, whyNot } from './reasons';
import { at, matingReply } from './rules';

const place = (text: string) => ({ x: Number(text[0]), y: Number(text[1]) });

test.each([
  ['an advisor between the kings', '4k4/9/9/9/9/9/9/9/4A4/4K4', '48', '挡在帅和将之间'],
  ['a horse with all its legs blocked', '3k5/9/9/9/9/4P4/3PNP3/4P4/9/4K4', '46', '八条腿都被挡住'],
  [
    'a piece that cannot help its king',
    '3k5/9/9/9/9/4P4/3PNP3/4P4/9/r3K4',
    '46',
    '没有能解将的走法',
  ],
])('why %s can go nowhere', (_, board, from, words) => {
  game.board = cells(board);
  const { x, y } = place(from);
  expect(noTargetReason(at(x, y), { x, y })).toContain(words);
});

test.each([
  ['79', '48', '这步走不了'],
  ['19', '38', '马腿被挡住了'],
  ['69', '47', '象眼被塞住'],
  ['77', '71', '炮吃子必须隔一个子'],
  ['09', '05', '车走的直线上有子挡着'],
  ['06', '16', '过河后才能横走'],
  ['06', '07', '不能后退'],
  ['39', '38', '仕/士只能在九宫内斜着走'],
  ['09', '19', '不能吃自己的子'],
])('why the piece on %s cannot go to %s', (from, to, words) => {
  game.board = cells('rnbakabnr/9/1c5c1/p1p1p1p1p/9/9/P1P1P1P1P/1C5C1/5P3/RNBAKABNR');
  const [x, y] = [Number(from[0]), Number(from[1])];
  expect(whyNot(at(x, y), { x, y }, place(to))).toContain(words);
});

test('a move that lets her mate at once is known by her answer', () => {
  game.board = cells('3k5/8r/9/9/9/8R/9/9/7r1/4K4');
  expect(matingReply({ from: place('85'), to: place('05') })).toEqual({
    from: place('81'),
    to: place('89'),
  });
  expect(matingReply({ from: place('85'), to: place('81') })).toBe(null);
});
