import { type Child, html, type Markup } from '../../../core/markup/html';
import { askCard, resultCard } from '../../shared/parts';
import { ANIMAL, type Animal, NAME } from '../animals';
import { stillBoardHTML } from '../board-view';
import { type Control, use } from '../controls';
import { game, lastPlayed } from '../game';
import { type JungleRecord, moveText } from '../history';
import { diffName, type LevelKey } from '../levels';
import { LEAD, SECTIONS } from '../rules-text';
import { clock } from './game';

const id = 'jgMask';

const CONFIRMATIONS = {
  restart: ['重新开始', '重开这一局？当前进度会作废，悔棋次数也会重置。'],
  resign: ['确认认输', '现在认输？这一局会判芷歌获胜，不结算金币。'],
  exit: ['退出对局', '退出斗兽棋？当前这局不会保存。'],
} as const;

export type Confirmation = keyof typeof CONFIRMATIONS;

export function confirmCard(about: Confirmation): Markup {
  const [title, text] = CONFIRMATIONS[about];
  return askCard({
    id,
    title,
    text,
    no: { label: '取消', control: use('confirm-no') },
    yes: { label: '确定', control: use('confirm-yes') },
  });
}

type Answer = readonly [label: string, control: Control];

/** A question about a move: it lies under the board, so that both can be seen. */
function dockCard(card: {
  title: string;
  badge: string;
  text: string;
  no: Answer;
  yes: Answer;
}): Markup {
  const button = ([label, control]: Answer, look: string) =>
    html`<button type="button" class="btn ${look}" ${use(control)}>${label}</button>`;
  return html`
    <div class="jg-ask-dock-card" id="${id}" role="dialog" aria-label="${card.title}">
      <h3>${card.title}<span class="tag">${card.badge}</span></h3>
      <p>${card.text}</p>
      <div class="bd-acts">${button(card.no, '')}${button(card.yes, 'btn-primary')}</div>
    </div>`;
}

/** `back`: how many moves had been played where the game would go on. */
export const undoCard = (back: number): Markup =>
  dockCard({
    title: '你 · 申请悔棋',
    badge: `${game.moveCount} 手 → ${back ? `第 ${back} 手前` : '回到开局'}`,
    text: '虚线箭头标出悔棋后会回到的位置。需要芷歌同意；申请卡不挡棋盘，你看清楚再决定。',
    no: ['取消', 'confirm-no'],
    yes: ['向芷歌申请', 'confirm-yes'],
  });

export const herUndoCard = (): Markup =>
  dockCard({
    title: '芷歌 · 申请悔棋',
    badge: `本局剩余 ${game.aiUndoLeft} 次`,
    text: '你刚才吃掉了一枚棋子。虚线箭头是悔棋后会回到的位置；同意后这一步撤回，芷歌重新思考并落子。',
    no: ['不同意', 'ai-undo-no'],
    yes: ['同意', 'ai-undo-yes'],
  });

export function endCard(level: LevelKey, reason: string): Markup {
  const isWon = game.winner === 'r';
  const last = lastPlayed();
  return resultCard({
    id,
    result: isWon ? 'win' : 'lose',
    title: isWon ? '你赢了' : '芷歌赢了',
    text: reason,
    meta: html`${diffName(level)} · ${game.moveCount} 手 · ${clock()}${last && html`<br>最后一手：${moveText(last)}`}`,
    again: { label: '再来一局', control: use('again') },
    others: [
      { label: '选择难度', control: use('pick') },
      { label: '看棋盘', control: use('look') },
    ],
  });
}

const RESULTS = { win: '你赢', lose: '芷歌赢', draw: '平局' };

export function replayCard({ d, r, n, snap, last }: JungleRecord): Markup {
  return html`
    <div class="bd-mask" id="${id}"><div class="bd-modal" role="dialog" aria-modal="true" aria-label="对局复盘">
      ${CLOSE}
      <h3>对局复盘</h3>
      <p>${d} · ${RESULTS[r]} · ${n} 手</p>
      ${snap ? stillBoardHTML(snap, last) : html`<p>这一局是旧版记录，没有保存棋盘。</p>`}
      <p>最后一手：${moveText(last)}</p>
      <div class="bd-acts">
        <button type="button" class="btn" ${use('closemask')}>关闭</button>
        <button type="button" class="btn btn-primary" ${use('again')}>再来一局</button>
      </div>
    </div></div>`;
}

const CLOSE = html`<button type="button" class="bd-close" ${use('closemask')} aria-label="关闭">×</button>`;

export function rulesCard(): Markup {
  return html`
    <div class="bd-mask" id="${id}"><div class="bd-modal bd-rule" role="dialog" aria-modal="true" aria-label="斗兽棋完整规则">
      <h3>斗兽棋完整规则</h3>
      ${CLOSE}
      <div class="bd-rule-body" tabindex="0">
        <p>${LEAD}</p>
        ${SECTIONS.map(
          ({ title, text, showsRanks }) =>
            html`<h4>${title}</h4>${showsRanks && RANKS}${text.map((words) => html`<p>${words}</p>`)}`,
        )}
      </div>
      <button type="button" class="btn ghost" ${use('closemask')}>我知道了</button>
    </div></div>`;
}

const STRONGEST_FIRST = (Object.keys(NAME) as Animal[]).reverse();

const RANKS: Child = [
  html`<p>${STRONGEST_FIRST.map((animal) => NAME[animal]).join(' ＞ ')}</p>`,
  html`<div class="jg-rank">${STRONGEST_FIRST.map(
    (animal) => html`<span><i>${ANIMAL[animal]}</i>${NAME[animal]}</span>`,
  )}</div>`,
];
