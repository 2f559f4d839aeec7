import { game } from './game';
import { moveBrief } from './move-text';
import { canMove, inCheck, isBlack, isRed } from './rules';

/** Why the game ended, as its last position tells, and the last move of each side. */
export function endReasonText(result: string): string {
  const briefs = [
    moveBrief(
      game.moves.findLast(({ p }) => isRed(p)),
      '你',
    ),
    moveBrief(
      game.moves.findLast(({ p }) => isBlack(p)),
      '芷歌',
    ),
  ];
  return [verdict(result), ...briefs].filter(Boolean).join(' ');
}

function verdict(result: string): string {
  if (result === 'win') {
    if (!game.board.includes('k')) return '芷歌的将已经被吃掉，这局你赢。';
    if (canMove('b')) return '芷歌已经无法继续组织防守，这局你收住了。';
    return inCheck('b')
      ? '芷歌的将正在被将军，而且所有应将都被封死，形成将死。'
      : '芷歌轮走时没有任何合法走法，形成困毙。';
  }
  if (result === 'lose') {
    if (!game.board.includes('K')) return '你的帅已经被吃掉，这局无法继续。';
    if (canMove('r')) return '这局不是直接被将死，而是中后盘子力和位置都落后，最后被芷歌收住了。';
    return inCheck('r')
      ? '你的帅正在被将军，而且所有“吃子、垫子、避将”的走法都被封死，形成将死。'
      : '轮到你走，但棋盘上已经没有任何合法走法，形成困毙。';
  }
  return '这局按和棋结束。';
}
