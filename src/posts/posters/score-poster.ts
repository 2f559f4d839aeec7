import { number } from '../../core/base/read';
import type { Me, RiskCase } from '../../core/records';
import { secScoreLevel } from '../../core/rules/standing';
import {
  disc,
  faint,
  fillRounded,
  glow,
  gradient,
  line,
  outline,
  type Paper,
  wrap,
  write,
} from './paper';

/** What the poster says of an account. */
interface Standing {
  name: string;
  /** As stored: the security centre shows the same figure. */
  score: number;
  level: string;
  isLow: boolean;
  account: Status;
  device: Status;
}

interface Status {
  ok: boolean;
  words: string;
}

const LOW = 75;

export function standingOf(me: Me, now = Date.now()): Standing {
  const { security, muteUntil = 0, postBlockUntil = 0 } = me;
  const score = Math.min(100, Math.max(0, number(security?.score)));
  const isLow = score < LOW;
  const isLimited =
    isActive(me.riskControl ?? security?.riskControl) ||
    Boolean(me.banned) ||
    muteUntil > now ||
    postBlockUntil > now ||
    isLow;
  const isReviewed = isActive(me.riskReview ?? security?.riskReview);
  const isBlocked = Boolean((me.riskDevice ?? security?.riskDevice)?.active);
  return {
    name: me.name || '岚汐用户',
    score,
    level: security?.level || secScoreLevel(score),
    isLow,
    account: {
      ok: !isLimited && !isReviewed,
      words: isLimited
        ? '当前账号已被限制（禁言 / 限流 / 封禁）'
        : isReviewed
          ? '当前账号发帖需先审核'
          : '当前账号未被限制',
    },
    device: {
      ok: !isBlocked,
      words: isBlocked ? '当前设备不可注册新账号' : '当前设备未被风控',
    },
  };
}

function isActive(risk: RiskCase | null | undefined): boolean {
  return Boolean(risk) && risk?.active !== false;
}

/** Night blue for a score to be proud of, embers for one that is being mended. */
const FINE = {
  ground: ['#08182F', '#123D6E', '#071326'],
  grid: faint('#78BEFF', 10),
  halo: ['#5AB4FF', 30],
  mark: '#A8D2FF',
  score: '#FFFFFF',
  level: faint('#B4DCFF', 90),
  divider: faint('#AFD7FA', 60),
  heading: '邀你一起构建文明社区',
  tip: '每一次友善发言和真实举报，都会让社区更干净一点。',
  tipColour: faint('#C3E1FA', 72),
  card: [faint('#78BEFF', 10), faint('#8CC8FF', 24)],
  cardTitle: faint('#BEDEFA', 72),
  pill: [faint('#78BEFF', 14), '#B9DEFF'],
} as const;

const MENDING: { [K in keyof typeof FINE]: Like<(typeof FINE)[K]> } = {
  ground: ['#2A1620', '#512A2A', '#160F18'],
  grid: faint('#FFAA96', 9),
  halo: ['#FF8C6E', 28],
  mark: '#FFB4A8',
  score: '#FFC1B5',
  level: faint('#FFBEB0', 85),
  divider: faint('#FFCDC3', 60),
  heading: '正在修复社区信用',
  tip: '遵守社区规则、完成申诉复核，安全分会逐步恢复。',
  tipColour: faint('#FFD2C8', 72),
  card: [faint('#FFB9AA', 12), faint('#FFBEAF', 26)],
  cardTitle: faint('#FFD2C8', 72),
  pill: [faint('#FFB4A5', 18), '#FFC9BE'],
};

type Like<T> = T extends string
  ? string
  : { readonly [K in keyof T]: T[K] extends string ? string : number };

export const SCORE_SIZE = [1080, 1640] as const;
const [WIDTH, HEIGHT] = SCORE_SIZE;

export function drawScore(paper: Paper, me: Me, site: string): void {
  const { name, score, level, isLow, account, device } = standingOf(me);
  const look = isLow ? MENDING : FINE;
  drawGround(paper, look);

  write(paper, 'QUENLO · 安全中心', 88, 112, {
    weight: 800,
    size: 26,
    colour: faint('#D2EBFF', 75),
  });
  write(paper, 'SECURITY SCORE', 992, 112, {
    weight: 700,
    size: 22,
    colour: look.mark,
    align: 'right',
  });
  const short = [...name].slice(0, 16).join('');
  write(paper, short, 88, 238, { weight: 800, size: 64, colour: '#F4FAFF', most: 904 });
  write(paper, '的社区安全分', 90, 286, { weight: 400, size: 26, colour: faint('#C8E1FA', 66) });
  const middle = { align: 'center' } as const;
  write(paper, `${score}`, 540, 710, {
    weight: 800,
    size: 300,
    colour: look.score,
    most: 904,
    ...middle,
  });
  write(paper, `安全分 · ${level}`, 540, 790, {
    weight: 700,
    size: 34,
    colour: look.level,
    ...middle,
  });

  fillRounded(paper, [88, 860, 904, 3], 1.5, look.divider);
  write(paper, look.heading, 88, 940, { weight: 800, size: 34, colour: '#EAF6FF' });
  const tip = { weight: 400, size: 26, colour: look.tipColour };
  wrap(paper, look.tip, [88, 990], [904, 42], tip);

  const [fill, edge] = look.card;
  fillRounded(paper, [88, 1080, 904, 250], 28, fill);
  outline(paper, 1.5, edge);
  write(paper, '账号与设备状态', 120, 1128, { weight: 700, size: 24, colour: look.cardTitle });
  statusRow(paper, 1188, account);
  statusRow(paper, 1252, device);

  const [pill, words] = look.pill;
  fillRounded(paper, [88, 1370, 420, 66], 33, pill);
  const figure = { weight: 700, size: 24, colour: words, most: 372 };
  write(paper, `${level} · 分值 ${score}/100`, 112, 1414, figure);
  const note = '仅展示昵称、安全分与账号/设备状态，不含编号、邮箱和设备型号';
  write(paper, note, 88, 1490, { weight: 400, size: 22, colour: faint('#BEDCFA', 55) });
  const foot = { weight: 800, size: 24, colour: faint('#D2EBFF', 80), align: 'right' } as const;
  write(paper, `${site} · 岚汐`, 992, 1550, foot);
}

function drawGround(paper: Paper, { ground, grid, halo }: typeof FINE | typeof MENDING): void {
  const [from, over, to] = ground;
  paper.fillStyle = gradient(
    paper,
    [0, 0, WIDTH, HEIGHT],
    [
      [0, from],
      [0.55, over],
      [1, to],
    ],
  );
  paper.fillRect(0, 0, WIDTH, HEIGHT);
  for (let at = 0; at <= HEIGHT; at += 60) {
    if (at <= WIDTH) {
      line(paper, [at, 0], [at, HEIGHT]);
      outline(paper, 1, grid);
    }
    line(paper, [0, at], [WIDTH, at]);
    outline(paper, 1, grid);
  }
  glow(paper, [540, 560, 20, 420], halo[0], halo[1], [0, 140, WIDTH, 840]);
}

function statusRow(paper: Paper, y: number, { ok, words }: Status): void {
  disc(paper, 132, y - 10, 9);
  paper.fillStyle = ok ? '#7BE3B0' : '#FF8F7A';
  paper.fill();
  const colour = ok ? faint('#D6FAE8', 92) : faint('#FFDCD4', 94);
  write(paper, words, 158, y, { weight: 700, size: 28, colour });
}
