/*
 * Draws the three steps of taking part and highlights where the member stands.
 */
import { html, type Markup } from '../../../core/markup/html';
import { voteClosed } from '../../../core/rules/deadlines';
import type { Overview } from '../records';
import { currentStage } from '../standings';
import { state } from '../state';
import { block } from './parts';

export function routeHTML(data: Overview): Markup {
  const isOver = voteClosed();
  const current = isOver ? 2 : currentStage(data, state.myCode);
  const steps = [
    ['旅行任务', isOver ? '任务已结束' : '完成任务领票数'],
    ['投票助力', isOver ? '投票已截止' : '为家乡投一票'],
    ['上榜展示', '进入省份领奖台'],
  ];
  return block(
    'tv-way',
    '参与路线',
    '当前进度已高亮',
    html`<div class="tv-route">${steps.map(
      ([name, line], i) =>
        html`<div class="tv-step ${i < current ? 'done' : i === current ? 'on' : 'todo'}"><i>${i + 1}</i><b>${name}</b>${line}</div>`,
    )}</div>`,
  );
}
