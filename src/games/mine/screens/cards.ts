import { html, type Markup } from '../../../core/markup/html';
import type { Result } from '../../shared/daily-coins';
import { fmt } from '../../shared/fmt';
import { askCard, resultCard } from '../../shared/parts';
import { use } from '../controls';
import { hardRewarded, type MineRecord } from '../history';
import { DIFFS } from '../levels';
import { four, why } from './parts';

const QUESTIONS = {
  exit: ['退出这一局？', '当前这局不会保存，退出后作废。', '退出并作废'],
  restart: ['重新开始这一局？', '当前棋盘会作废，重新发一张同样的难度。', '重新开始'],
  resign: [
    '认输这一局？',
    '本局会直接判负，芷歌获胜，不结算金币；对局仍会保存在扫雷记录里。',
    '确认认输',
  ],
} as const;

export type Question = keyof typeof QUESTIONS;

export function questionCard(about: Question): Markup {
  const [title, text, label] = QUESTIONS[about];
  return askCard({
    id: 'mineConfirm',
    title,
    text,
    no: { label: '继续这一局', control: use('confirm-no') },
    yes: { label, control: use('confirm-yes') },
  });
}

const TITLES: Readonly<Record<Result, readonly [title: string, text: string]>> = {
  win: ['你赢了', '你先扫完了这张雷图。'],
  lose: ['芷歌赢了', '芷歌比你先完成，看看差在哪一步。'],
  draw: ['平局', '两边同时完成，这局算和。'],
};

export const titleOf = ({ r }: MineRecord): string => TITLES[r][0];

export function endCard(game: MineRecord): Markup {
  const { r, d, w, m, sec, safe, p, a, pf, af, reason } = game;
  const [title, text] = TITLES[r];
  return resultCard({
    id: 'mineResult',
    result: r,
    title,
    text,
    meta: `${d} · ${w}×${w} · ${m} 雷 · 用时 ${fmt(1000 * sec)}`,
    facts: html`${four([
      [`${p}/${safe}`, '你安全格'],
      [`${a}/${safe}`, '芷歌安全格'],
      [`${pf}/${m}`, '你插旗'],
      [`${af}/${m}`, '芷歌插旗'],
    ])}${why('判断依据', reason)}<p class="bd-meta">${coinLine(game)}</p>`,
    close: use('close-result'),
    again: { label: '再来一局', control: use('again') },
    others: [
      { label: '重新选择难度', control: use('pick') },
      { label: '看棋盘', control: use('close-result') },
    ],
  });
}

function coinLine({ reward, d }: MineRecord): string {
  if (reward) return `困难首胜 +${reward} 金币`;
  if (d !== DIFFS.hard.label) return '本局不计金币';
  return hardRewarded() ? '今日困难首胜金币已领过' : '本局没有金币';
}
