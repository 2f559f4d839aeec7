import type { Move, Place } from './engine/squares';
import type { MoveRecord } from './game';
import { pieceName } from './rules';

/** Row from the singer's side, then column from the left, both from 1. */
export const placeText = ({ x, y }: Place): string => `（${y + 1},${x + 1}）`;

export const moveText = (piece: string, { from, to }: Move): string =>
  `${pieceName(piece)}${placeText(from)}→${placeText(to)}`;

/** A ply by its number in the game, counted from 0. */
export const moveTextAt = (ply: MoveRecord, i: number): string =>
  `第 ${i + 1} 手 ${moveText(ply.p, ply)}`;

/** The last move of a side, "你" or "芷歌"; empty without one. */
export function moveBrief(ply: (Move & { p: string; c: string }) | undefined, who: '你' | '芷歌') {
  if (!ply) return '';
  const whose = who === '你' ? '芷歌' : '你';
  const taken = ply.c ? `，吃掉了${whose}的${pieceName(ply.c)}` : '';
  return `${who}最后一步：${moveText(ply.p, ply)}${taken}。`;
}
