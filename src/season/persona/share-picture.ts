/*
 * Draws the picture that a member can share: a dark ground with discs and a frame, then the type,
 * its name and its description. The ground comes first because it fills the whole sheet and would
 * cover the words. Positions are fixed pixels on 1080 by 1440; only the description is broken into
 * lines.
 */
import { disc, faint, gradient, outline, type Paper, write } from '../../posts/posters/paper';
import { drawPicture, type SharePicture } from '../../shell/phone/share-picture';
import { type Mode, QUESTIONS, textsOf } from './questions';

const WIDTH = 1080;
const HEIGHT = 1440;
const GOLD = '#EAD9B4';
const SANS = '"Quenlo Dot", "Noto Sans SC", "Noto Sans CJK SC", "PingFang SC", sans-serif';
const SERIF = '"Noto Serif SC", "Noto Serif CJK SC", "Songti SC", serif';

const LINE_LENGTH = 22;
const LINE_HEIGHT = 52;

export function makeSharePicture(type: string, mode: Mode): Promise<SharePicture> {
  return drawPicture(`岚汐-MBTI-${type}.png`, [WIDTH, HEIGHT], (paper) => {
    drawGround(paper);
    drawWords(paper, type, QUESTIONS[mode].length);
  });
}

function drawGround(paper: Paper): void {
  const night = [
    [0, '#0B3B38'],
    [0.55, '#11504A'],
    [1, '#092E2C'],
  ] as const;
  paper.fillStyle = gradient(paper, [0, 0, WIDTH, HEIGHT], night);
  paper.fillRect(0, 0, WIDTH, HEIGHT);
  paper.fillStyle = faint('#FFFFFF', 5.5);
  // The discs step 145 to the right while their height goes round 180, 270 and 360. The last, at
  // 1135 and 270 with 174, runs over the right edge.
  for (let k = 0; k < 8; k++) {
    disc(paper, 120 + 145 * k, 180 + 90 * (k % 3), 90 + 12 * k);
    paper.fill();
  }
  // A new path, so that the frame is not outlined together with the last disc.
  paper.beginPath();
  // 54 from every edge: 54 + 972 is 1026, and 54 + 1332 is 1386.
  paper.rect(54, 54, 972, 1332);
  outline(paper, 2, faint(GOLD, 35));
}

function drawWords(paper: Paper, type: string, questions: number): void {
  const { name, desc } = textsOf(type);
  const white = (share: number): string => faint('#FFFFFF', share);
  const put = (words: string, x: number, y: number, weight: number, size: number, colour: string) =>
    write(paper, words, x, y, { weight, size, colour, faces: SANS });

  put('岚汐 · 澄音季', 96, 150, 600, 34, GOLD);
  put('YOUR SONAVEL TYPE', 96, 205, 500, 24, white(60));
  write(paper, type, 96, 390, { weight: 800, size: 150, colour: '#FFFFFF', faces: SERIF });
  put(name, 100, 480, 700, 54, GOLD);
  // There is room for eleven lines: the eleventh stands at 1080, but a twelfth, at 1132, would run
  // into the words at 1120.
  for (const [i, line] of linesOf(desc).entries()) {
    put(line, 100, 560 + LINE_HEIGHT * i, 400, 32, white(82));
  }
  const test = `${questions} 道日常选择 · 看看你平时和人相处时最自然的样子`;
  put(test, 100, 1120, 500, 26, white(50));
  put('打开岚汐 · 进入芷日计划测测你的 MBTI', 100, 1265, 700, 30, GOLD);
  put('首次完成得 30 金币 · 可随时重测', 100, 1310, 500, 22, white(38));
}

export function linesOf(words: string): string[] {
  // Spreading splits by code point, so a sign made of two UTF-16 units is not cut in half. 23
  // signs make two lines, and an empty text makes none.
  const signs = [...words];
  const lines = Math.ceil(signs.length / LINE_LENGTH);
  return Array.from({ length: lines }, (_, i) =>
    signs.slice(i * LINE_LENGTH, (i + 1) * LINE_LENGTH).join(''),
  );
}
