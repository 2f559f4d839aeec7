import { cut } from '../../../core/base/text';
import { disc, faint, gradient, outline, type Paper, write } from '../../../posts/posters/paper';
import type { Summary } from '../records';
import { endOf, fmtMs, placeOf } from '../words';

export const SIZE = [1080, 1440] as const;

const WHITE = '#FFFFFF';
const LONGEST_NAME = 12;

export function drawResult(paper: Paper, summary: Summary, name: string): void {
  const { score, ms, rank, endReason, canStart } = summary;
  drawLake(paper);
  const put = (
    words: string,
    [x, y]: readonly [number, number],
    [weight, size]: readonly [number, number],
    share = 100,
  ) => write(paper, words, x, y, { weight, size, colour: faint(WHITE, share) });

  put('Q', [850, 310], [800, 210], 10);
  put('岚汐 · 挑战答题', [84, 120], [500, 30], 76);
  put('2026.11.28 — 12.28', [84, 166], [500, 24], 42);
  put('今日答对', [84, 320], [800, 68]);
  put(`${score}`, [78, 520], [800, 190]);
  const { width } = paper.measureText(`${score}`);
  put('题答对', [78 + width + 18, 506], [600, 52]);
  put(`用时 ${fmtMs(ms)} · 日榜 ${placeOf(rank)}`, [84, 610], [500, 34], 82);
  paper.fillStyle = faint(WHITE, 16);
  paper.fillRect(84, 690, 912, 2);
  write(paper, '答对继续 · 答错结束', 84, 780, { weight: 700, size: 42, colour: '#FFF4D2' });
  put(`${endOf(endReason)}${canStart ? '' : '，明天再来'}。`, [84, 842], [500, 30], 86);
  put(cut(name, LONGEST_NAME) || '锦芷卫', [84, 1040], [700, 38], 94);
  put('的今日挑战成绩', [84, 1082], [500, 24], 62);
  put('打开岚汐 · 互动专区 · 挑战答题', [84, 1350], [500, 20], 48);
}

function drawLake(paper: Paper): void {
  const water = [
    [0, '#0B4C6B'],
    [0.52, '#147FA9'],
    [1, '#66CCFF'],
  ] as const;
  paper.fillStyle = gradient(paper, [0, 0, ...SIZE], water);
  paper.fillRect(0, 0, ...SIZE);
  disc(paper, 960, 110, 220);
  paper.fillStyle = faint(WHITE, 12);
  paper.fill();
  outline(paper, 2, faint(WHITE, 22));
  disc(paper, 120, 1280, 190);
  paper.fillStyle = faint('#FFEBB4', 18);
  paper.fill();
}
