import { animalOf, NAME, type Piece } from './animals';
import type { LevelKey } from './levels';

const GREETINGS: Readonly<Record<LevelKey, string>> = {
  easy: '这局我慢一点，但不会让子。',
  normal: '你先走，我会认真下的。',
  hard: '这局我会盯着你的兽穴。',
  nightmare: '每一步我都会算到后面几步，开始吧。',
};

/** After two games she knows how somebody plays. */
export const greeting = (level: LevelKey, games: number): string =>
  games >= 2 ? '我记得你之前常用的走法，这局会换一种应法。' : GREETINGS[level];

/** What she says of a move. */
export function onMove(isMine: boolean, taken: Piece | '', jump: boolean): string {
  if (taken) {
    const animal = NAME[animalOf(taken)];
    return isMine ? `你吃掉了我的${animal}，这一步藏得真好。` : `这一步吃掉了你的${animal}。`;
  }
  if (jump) return isMine ? '你跳过了河。' : '我跳过河了。';
  return isMine ? '这一步走得稳。' : '轮到你想想了。';
}

/** What stepping into a trap means: nothing in one's own, all in the other's. */
export function onTrap(isMine: boolean, isOwn: boolean): string {
  if (isOwn) {
    return isMine ? '你进入了自己的陷阱，战力不受影响。' : '芷歌进入自己的陷阱，战力不受影响。';
  }
  return isMine
    ? '你走进了芷歌的陷阱，这枚棋子战力归零，芷歌任意棋子都能吃掉它。'
    : '芷歌走进了你的陷阱，她的棋子战力归零，你可以用任意棋子吃掉它。';
}
