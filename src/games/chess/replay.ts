import { byId } from '../../core/markup/dom';
import { toast } from '../../shell/frame/toast';
import { mustWait } from '../shared/history';
import { fitBoard } from './board-view';
import { cards } from './cards';
import { game, resetGame } from './game';
import { type ChessRecord, hist } from './history';
import { render, show } from './layer';
import { applyRaw, at, enemy, inCheck, sideOf } from './rules';
import { isPlaying, stage } from './stage';

export function showList(): void {
  if (mustWait(isPlaying())) return;
  cards.close();
  show('list');
}

/** A finished game on a still board. */
export function openDetail(i: number): void {
  if (mustWait(isPlaying())) return;
  const record = hist()[i];
  if (!record?.mv) {
    toast(record ? '旧记录没有棋谱，无法回看' : '这条记录不存在了');
    return;
  }
  cards.close();
  setUp(record);
  stage.record = record;
  show('detail');
  const canvas = byId('chBoardDetail', HTMLCanvasElement);
  if (canvas) fitBoard(canvas);
  render();
}

/** Plays the record to its end, whatever the rules would say. */
function setUp({ mv }: ChessRecord): void {
  resetGame();
  for (const { f: from, t: to, c } of mv ?? []) {
    const p = at(from.x, from.y);
    applyRaw({ from, to });
    game.moves.push({ from, to, p, c, chk: inCheck(enemy(sideOf(p))) });
  }
  game.over = true;
}
