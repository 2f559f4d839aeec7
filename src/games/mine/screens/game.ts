import { html, type Markup } from '../../../core/markup/html';
import { fmt } from '../../shared/fmt';
import { sayBox } from '../../shared/parts';
import { type Control, use, useWith } from '../controls';
import { count, type Field, FLAG, freezeLeft, progress } from '../field';
import { elapsedMs, herWait, type Race } from '../race';

/** 简单 · 9×9 · 10 雷 */
export const gameSub = ({ level }: Race): string =>
  `${level.label} · ${level.w}×${level.w} · ${level.showMineCount ? `${level.m} 雷` : '雷数未知'}`;

export function gameBody(race: Race, say: string, now: number): Markup {
  const { p, a, level, startedAt, result, flagWarn } = race;
  const flags = `${count(p, FLAG)}${level.showMineCount ? `/${level.m}` : ''}`;
  const wait = herWait(race, now);
  const isFrozen = !result && freezeLeft(p.freezeUntil, now) > 0;
  return html`${sayBox('mineSay', say)}
    <div class="bd-counts">
      <span id="mineTime">⏱ ${fmt(elapsedMs(race, now))}</span>
      <span id="mineFlagCount">🚩 你插旗 ${flags}</span>
      <span id="mineMineCount">💣 ${level.showMineCount ? `${level.m} 雷` : '雷数未知'}</span>
    </div>
    <div class="mi-race">
      ${raceRow('你', 'P', p)}${raceRow('芷歌', 'A', a)}
    </div>
    <div id="mineStatus" class="bd-status ${isFrozen && 'check'}" role="status">${statusLine(race, now)}</div>
    <div id="mineHost"><div class="bd-board mi-board" data-in-play>
      <canvas id="mineBoard" role="img" aria-label="你的棋盘"></canvas>
      ${!startedAt && !result && html`<span class="mi-tip" id="mineStartTip">点击棋盘开始</span>`}
    </div></div>
    ${!result && modes(race)}
    <div class="mi-hers">
      <canvas id="mineAiBoard" role="img" aria-label="芷歌的棋盘"></canvas>
      <span>
        <b>芷歌的棋盘</b><small>独立雷图 · 只看她的进度，不能反推你的雷</small>
        <small class="cold" id="mineAiFreeze">${wait > 0 && `芷歌被冻结 · ${wait} 秒`}</small>
      </span>
    </div>
    ${flagWarn && html`<p class="mi-warn" id="mineFlagWarn">${flagWarn}</p>`}
    ${result && END_TOOLS}${result ? TOOLS_AFTER : TOOLS}`;
}

/** The first of these that is true. */
function statusLine(race: Race, now: number): string {
  const { result, startedAt, mode, p } = race;
  const [mine, hers] = [freezeLeft(p.freezeUntil, now), herWait(race, now)];
  if (result)
    return { win: '你赢了这一局', lose: '芷歌先完成了这一局', draw: '这一局平局' }[result];
  if (!startedAt) return '点击棋盘开始 · 先点任意一格，芷歌才会开始';
  if (mine) return `踩雷冻结中 · 还要 ${mine} 秒 · 芷歌仍在扫`;
  if (hers) return `芷歌踩雷冻结中 · 还有 ${hers} 秒`;
  return `轮到你 · ${mode === 'flag' ? '插旗模式' : '掀开模式'}`;
}

function raceRow(name: string, side: 'P' | 'A', field: Field): Markup {
  const percent = `${Math.round(100 * progress(field))}%`;
  return html`<span>${name}</span>
    <span class="mi-track ${side === 'A' && 'her'}"><i id="mine${side}Bar" style="width:${percent}"></i></span>
    <span id="mine${side}Pct">${percent}</span>`;
}

const modes = ({ mode }: Race): Markup => html`
  <div class="mi-mode">
    <button type="button" class="${mode === 'reveal' && 'on'}" ${useWith('mode', 'm', 'reveal')}>掀开</button>
    <button type="button" class="${mode === 'flag' && 'on'}" ${useWith('mode', 'm', 'flag')}>插旗</button>
  </div>`;

type Tool = readonly [control: Control, label: string];

const tools = (id: string, ...all: readonly Tool[]): Markup => html`
  <div class="bd-tools four" id="${id}">
    ${all.map(([control, label]) => html`<button type="button" class="btn" ${use(control)}>${label}</button>`)}
  </div>`;

const READING: readonly Tool[] = [
  ['rules', '规则'],
  ['list', '记录'],
];
const TOOLS = tools('mineTools', ['restart', '重新开始'], ['resign', '认输'], ...READING);
const TOOLS_AFTER = tools('mineTools', ...READING);

const END_TOOLS = tools(
  'mineEndTools',
  ['restart', '重新开始'],
  ['pick', '重新选择难度'],
  ['close-result', '看棋盘'],
);
