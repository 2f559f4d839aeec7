import { attr, html, type Markup } from '../../../core/markup/html';
import type { Taps } from '../../../shell/frame/layer';
import { withNumbers } from '../advice/help';
import { use } from '../controls';
import { paint } from '../layer';
import { button } from '../parts';
import { newQuiz, state } from '../state';
import care from '../words.json';
import { historyHTML, historyTaps } from './history';
import { answered, MOST_POINTS, quizBand, quizHistory, scoreOf, submitQuiz } from './results';

const { intro, points, questions, note } = care.selfCheck;

export function quizPageHTML(): Markup {
  const { historyOpen, view } = state.quiz;
  if (historyOpen) return historyHTML();
  return { intro: introHTML, quiz: questionsHTML, result: resultHTML }[view]();
}

function introHTML(): Markup {
  const count = quizHistory.read().length;
  return html`
    <section>
      <div class="md-card-head"><h2>情绪自测</h2><small>6 道单选题</small></div>
      <p class="md-text">${intro}</p>
      <ul class="md-points">${points.map((point) => html`<li>${point}</li>`)}</ul>
      <div class="md-acts">
        ${count > 0 && button('#mdQuizHistBtn', `历史测评（${count}）`, false)}
        ${button('#mdQuizStart', '开始测评', false, 'btn btn-primary')}
      </div>
    </section>`;
}

function questionsHTML(): Markup {
  const count = answered();
  const share = Math.round((count / questions.length) * 100);
  const { submitting } = state.quiz;
  return html`
    <section>
      <div class="md-card-head"><h2>情绪自测</h2><small id="mdQuizCount">第 ${count} / ${questions.length} 题</small></div>
      <div class="md-prog"><i id="mdQuizProg" style="width: ${share}%"></i></div>
      ${questions.map(({ text, options }, i) => questionHTML(i, text, options))}
      <div class="md-acts">
        ${button('#mdQuizBackIntro', '返回说明', false)}
        <button type="button" class="btn btn-primary"${use('#mdQuizSubmit')}${attr('disabled', submitting || count < questions.length)}>${submitting ? '提交中…' : '查看结果'}</button>
      </div>
    </section>`;
}

function questionHTML(question: number, text: string, options: readonly string[]): Markup {
  return html`
    <div class="md-q" role="radiogroup" aria-label="${text}">
      <b>${question + 1}. ${text}</b>
      <div class="md-opts">
        ${options.map((label, option) => {
          const isOn = state.quiz.answers[question] === option;
          return html`
            <button type="button" class="md-opt ${isOn && 'on'}" data-md-q="${question}"${use('data-md-opt', option)}
              role="radio" aria-checked="${String(isOn)}">${label}</button>`;
        })}
      </div>
    </div>`;
}

function resultHTML(): Markup {
  const score = scoreOf(state.quiz.answers);
  const band = quizBand(score);
  return html`
    <section>
      <div class="md-card md-result">
        <h2>${band.title}<small>（参考区间 ${score} / ${MOST_POINTS}）</small></h2>
        <p>${withNumbers(band.text)}</p>
      </div>
      <p class="md-careful">${note}</p>
      <div class="md-acts">
        ${button('#mdQuizReset', '再测一次', false)}${button('#mdQuizHistBtn', '历史测评', false)}
        ${button('#mdQuizExit', '返回专区', false, 'btn btn-primary')}
      </div>
    </section>`;
}

function show(change: Partial<typeof state.quiz>): void {
  Object.assign(state.quiz, change);
  paint();
}

function openHistory(): void {
  show({ historyOpen: true, detail: -1 });
}

export const quizTaps = {
  '#mdQuizStart': () => show({ view: 'quiz' }),
  '#mdQuizBackIntro': () => show({ view: 'intro' }),
  '#mdQuizHistBtn': openHistory,
  '#mdQuizHistoryHead': openHistory,
  '#mdQuizSubmit': submitQuiz,
  '#mdQuizReset'() {
    state.quiz = { ...newQuiz(), view: 'quiz' };
    paint();
  },
  'data-md-opt'(option, { dataset }) {
    state.quiz.answers[Number(dataset.mdQ)] = Number(option);
    paint();
  },
  ...historyTaps,
} satisfies Taps;
