/*
 * Draws the member's side of the vote: the day's ledger, the balance of votes and the tasks that
 * earn them. All three read `me` from the overview, which is null when there is no member, so they
 * fall back to empty values. A finished task offers a button to claim its reward, and
 * `state.acting` shows which claim is under way.
 */
import { attr, html, type Markup } from '../../../core/markup/html';
import { voteClosed } from '../../../core/rules/deadlines';
import { num } from '../../../season/numbers';
import { use } from '../controls';
import type { Overview, Task } from '../records';
import { doneTasks, voteCap } from '../standings';
import { state } from '../state';
import { bar, block } from './parts';

export function ledgerHTML({ me }: Overview): Markup {
  const tasks = me?.tasks ?? [];
  // Two finished tasks of five read `2 / 5`. Without tasks a dash stands there, as `0 / 0` would
  // look like a result.
  const cells = [
    [tasks.length ? `${doneTasks(tasks)} / ${tasks.length}` : '—', '今日任务完成'],
    [num(me?.spent), '已投票数'],
    [num(me?.earned), '获得票数'],
  ];
  return block(
    'tv-ledger',
    '我的旅行手账',
    '今天的进度',
    html`<div class="tv-sheet tv-cells">${cells.map(([value, name]) => html`<div><b>${value}</b><small>${name}</small></div>`)}</div>`,
  );
}

export function votesHTML({ me }: Overview): Markup {
  // At least 1, so the bar below does not divide by zero. With 10 votes spent and a cap of 40 it
  // fills to 25 per cent.
  const cap = voteCap(me);
  return block(
    'tv-balance',
    '我的票数',
    '今日进度',
    html`
      <div class="tv-sheet">
        <div class="tv-votes"><b>${num(me?.votes)}</b><small>可用票数</small><small>累计获得 ${num(me?.earned)}</small></div>
        ${bar(me?.spent ?? 0, cap)}
        <div class="tv-ends"><span>今日已投 ${num(me?.spent)}</span><span>每日上限 ${num(cap)} 票</span></div>
      </div>`,
  );
}

export function tasksHTML({ me }: Overview): Markup {
  const isOver = voteClosed();
  // Also covers a missing member, so `me` is known to be there further down. The deadline is the
  // reason named first, even if there are no tasks either.
  if (isOver || !me?.tasks.length) {
    return html`
      <section class="tv-block tv-tasks">
        <div class="tv-block-head"><h2>旅行任务</h2></div>
        <p class="tv-none">${isOver ? '投票已截止，完成任务不再获得票数' : '今日任务稍后更新'}</p>
      </section>`;
  }
  return block(
    'tv-tasks',
    '旅行任务',
    '每日 0 点重置',
    html`<div class="tv-sheet">${me.tasks.map(taskRow)}</div>`,
  );
}

function taskRow(task: Task): Markup {
  // `claimed` is asked before `done`, since a claimed task may still be marked as done.
  const { title, reward, done, claimed } = task;
  return html`
    <div class="tv-task ${claimed ? 'claimed' : done ? 'claimable' : 'todo'}">
      <span><b>${title}</b><small>奖励 ${num(reward)} 票</small></span>${stateOf(task)}
    </div>`;
}

function stateOf({ id, reward, target, progress, done, claimed }: Task): Markup {
  if (claimed) return html`<em>已领取</em>`;
  if (!done) {
    // A target of 0 counts as 1, and progress stops at the goal: 7 of 5 reads `5 / 5`. The claim
    // button depends on `done` and not on these numbers.
    const goal = target || 1;
    return html`<em>${num(Math.min(progress, goal))} / ${num(goal)}</em>`;
  }
  // Named by the task, so claiming one leaves the buttons of the others enabled.
  const isBusy = state.acting.has(`claim:${id}`);
  return html`<button type="button" class="btn btn-primary small"${use('data-tv-claim', id)} ${attr('disabled', isBusy)}>${
    isBusy ? '领取中…' : `领取 ${num(reward)} 票`
  }</button>`;
}
