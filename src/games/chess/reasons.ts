import type { Place } from './engine/squares';
import { at, inCheck, isRed, pieceName, pseudo, samePlace, sideOf } from './rules';

/** Why a piece that was picked can go nowhere. */
export function noTargetReason(piece: string, { x, y }: Place): string {
  const name = pieceName(piece);
  const kind = piece.toLowerCase();
  if (pseudo(x, y).length) {
    if (kind === 'a') {
      return `这个${name}现在不能斜走：它正挡在帅和将之间，一移开就会将帅照面（或直接送将）`;
    }
    if (kind === 'k') return '帅/将现在不能动：所有走法都会让自己被将军或将帅照面';
    return `这个${name}现在不能动：一走开就会让帅被将军`;
  }
  if (inCheck(sideOf(piece))) return `现在正在被将军，这个${name}没有能解将的走法`;
  return STUCK[kind] ?? `这个${name}现在没有可走的位置`;
}

const STUCK: Readonly<Record<string, string>> = {
  a: '仕/士只能在九宫内斜走一格；现在两个斜角被自己的子占住，或已经贴到九宫边',
  k: '帅/将只能在九宫内直走一格，不能出九宫',
  b: '相/象被塞住象眼，或已经贴边，过不了河',
  n: '这匹马的八条腿都被挡住或出了棋盘',
};

/** Why the picked piece cannot go to the point that was tapped. */
export function whyNot(piece: string, from: Place, to: Place): string {
  if (!piece) return '这步走不了';
  const there = at(to.x, to.y);
  if (there && sideOf(there) === sideOf(piece)) return '不能吃自己的子';
  if (pseudo(from.x, from.y).some((place) => samePlace(place, to))) {
    return '这步走完会被将军（或将帅照面），不能送将';
  }
  const [dx, dy] = [to.x - from.x, to.y - from.y];
  const step = [Math.abs(dx), Math.abs(dy)].sort().join();
  const isStraight = dx === 0 || dy === 0;
  switch (piece.toLowerCase()) {
    case 'n':
      return step === '1,2' ? '马腿被挡住了，这匹马跳不过去' : OTHERWISE;
    case 'b':
      return step === '2,2' ? '象眼被塞住，或者相/象不能过河' : OTHERWISE;
    case 'a':
      return '仕/士只能在九宫内斜着走；现在这一步不在九宫斜线内';
    case 'k':
      return '帅/将只能在九宫内直走，也不能自己送将';
    case 'c':
      return isStraight ? '炮吃子必须隔一个子，不能吃自己的子' : OTHERWISE;
    case 'r':
      return isStraight ? '车走的直线上有子挡着' : OTHERWISE;
    case 'p':
      if (isRed(piece) ? dy > 0 : dy < 0) return '兵/卒不能后退';
      return dy === 0 ? '兵/卒过河后才能横走' : '兵/卒只能向前一步，过河后才能横走';
    default:
      return OTHERWISE;
  }
}

const OTHERWISE = '这步走不了，金色小点才是它能到的位置';
