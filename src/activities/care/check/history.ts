import { fmtTime } from '../../../core/base/time';
import { html, type Markup } from '../../../core/markup/html';
import type { Taps } from '../../../shell/frame/layer';
import { toast } from '../../../shell/frame/toast';
import { withNumbers } from '../advice/help';
import { use } from '../controls';
import { paint } from '../layer';
import { button, emptyHTML } from '../parts';
import { state } from '../state';
import care from '../words.json';
import { type CheckResult, MOST_POINTS, quizHistory } from './results';

export function historyHTML(): Markup {
  const results = quizHistory.read();
  if (!results.length) {
    return html`
      <section>
        ${emptyHTML('还没有测评记录', '完成一次测评后，结果会保存在本机')}
        <div class="md-acts">${button('#mdQuizHistBack', '返回', false)}</div>
      </section>`;
  }
  return html`
    <section>
      <div class="md-card-head"><h2>历史测评</h2><small>仅本机保存，最多 7 次</small></div>
      ${results.map(resultHTML)}
      <div class="md-acts">${button('#mdQuizHistBack', '返回', false)}${button('#mdQuizHistClear', '清除测评历史', false)}</div>
    </section>`;
}

function resultHTML(result: CheckResult, i: number): Markup {
  const { band, ts, score } = result;
  const isOpen = state.quiz.detail === i;
  const points = `${score} / ${MOST_POINTS}`;
  return html`
    <article class="md-past">
      <button type="button"${use('data-md-hist', i)} aria-expanded="${String(isOpen)}">
        <b>${band || '参考区间'}</b><small>${fmtTime(ts)} · ${points}</small><span>分数 ${points}</span>
      </button>
      ${isOpen && detailHTML(result)}
    </article>`;
}

function detailHTML({ answers, bandText }: CheckResult): Markup {
  return html`
    <div class="md-past-detail">
      ${care.selfCheck.questions.map(
        ({ text, options }, i) => html`<p>${text}：${options[answers[i] ?? -1] ?? '未选择'}</p>`,
      )}
      <p><b>建议：</b>${withNumbers(bandText)}</p>
    </div>`;
}

export const historyTaps = {
  'data-md-hist'(place) {
    const tapped = Number(place);
    state.quiz.detail = state.quiz.detail === tapped ? -1 : tapped;
    paint();
  },
  '#mdQuizHistBack'() {
    state.quiz.historyOpen = false;
    paint();
  },
  '#mdQuizHistClear'() {
    quizHistory.save([]);
    state.quiz.detail = -1;
    toast('测评历史已清除');
    paint();
  },
} satisfies Taps;
