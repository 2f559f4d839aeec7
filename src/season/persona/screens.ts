/*
 * Draws the start, question and waiting screens of the personality test. The persona pane chooses
 * among them by test.screen, and its taps answer the buttons. Nothing here changes the test: the
 * question screen reads the mode, the position and the letter just picked.
 */
import { html, type Markup } from '../../core/markup/html';
import { use } from '../controls';
import type { test } from './questionnaire';
import { type Mode, QUESTIONS } from './questions';

/**
 * The values are checked against Mode here, because the tap handler merely casts what it gets.
 */
export function startHTML(): Markup {
  return html`
    <div class="sv-emblem"><i class="sv-persona"></i><b>16</b><small>PERSONA</small></div>
    <h1>人格澄音测试</h1>
    <p class="sv-lead">先选一种测试方式。想要更贴近自己的结果，就多做几道；只想快速看看，12 题也够。</p>
    <button type="button" class="sv-mode main"${use('data-mb-mode', 'long' satisfies Mode)}>更准确 · 24 题<small>每个维度多 3 道，约 4 分钟，结果更稳</small></button>
    <button type="button" class="sv-mode"${use('data-mb-mode', 'short' satisfies Mode)}>先简短测 · 12 题<small>约 2 分钟，先看一个大概</small></button>
    <div class="sv-chips">
      <span class="tag">结果计入全服占比</span><span class="tag">没有好坏，只是你舒服的方式</span>
    </div>
    <p class="sv-hint">按真实情况选，不用挑“更好看”的答案。</p>`;
}

/**
 * The position counts from 0 and the labels from 1: at 11 the short test shows 12 / 12 with all
 * twelve dots on. A choice is marked only while picked is set, so going back to an answered
 * question shows none marked.
 */
export function questionHTML({ mode, i, picked }: typeof test): Markup {
  const questions = QUESTIONS[mode];
  // Outside the list this is undefined, and the question's text and choices are simply left out.
  const question = questions[i];
  const choices = question && ([question.a, question.b] as const);
  return html`
    <div class="sv-q-top">
      QUESTION ${i + 1} / ${questions.length}
      <small>${mode === 'long' ? '详细版' : '简短版'} · 按第一反应选</small>
    </div>
    <div class="sv-dots" aria-hidden="true">${questions.map((_, at) => html`<i class="${at <= i && 'on'}"></i>`)}</div>
    <section class="sv-q">
      <small>NO. ${i + 1}</small>
      <h2 aria-live="polite">${question?.q}</h2>
      <p>没有标准答案，选更像你平时会做的那一个。</p>
      <div class="sv-choices">
        ${choices?.map(
          ({ t, v }, at) =>
            html`<button type="button" class="sv-choice ${picked === v && 'picked'}"${use('data-mb-pick', v)}><i>${'AB'[at]}</i>${t}</button>`,
        )}
      </div>
    </section>
    ${i > 0 && html`<button type="button" class="sv-prev"${use('data-mb', 'previous')}>‹ 上一题</button>`}`;
}

/**
 * Stands while the answer is being submitted; for a guest there is no request to wait for.
 */
export function waitingHTML(): Markup {
  return html`<p class="sv-loading">正在把你的答案，放进全服的人格星图……</p>`;
}
