/*
 * Joins the personality test to the season's overlay. It draws the screen that test.screen names
 * and passes taps on to the questionnaire, the frequency section and the share picture, which hold
 * the state. foldDist and closeShare do not paint, so the handlers here paint after them unless
 * another call does.
 */
import { html, type Markup } from '../../core/markup/html';
import type { Taps } from '../../shell/frame/layer';
import { head } from '../head';
import { paint } from '../overlay';
import type { Pane } from '../pane';
import { foldDist, isUnfolded, unfoldDist } from './distribution';
import { begin, enterTest, pick, previous, startScreen, test } from './questionnaire';
import type { Mode } from './questions';
import { resultHTML } from './result-screen';
import type { Letter } from './score';
import { questionHTML, startHTML, waitingHTML } from './screens';
import { closeShare, saveShare, shareCard, shareHTML } from './share';

/**
 * The signal of the present opening, for work that may finish after the pane has closed; enter
 * replaces this first one.
 */
let here = new AbortController().signal;

export const personaTaps = {
  'data-mb-mode': (mode) => begin(mode as Mode),
  'data-mb-pick': (letter) => pick(letter as Letter),
  'data-share-save': saveShare,
  'data-mb': {
    previous,
    again() {
      // Folding first ends the polling and lets the next result begin with the section closed.
      foldDist();
      startScreen();
    },
    dist() {
      if (isUnfolded()) foldDist();
      else if (test.result) void unfoldDist(test.result);
      paint();
    },
    share() {
      if (test.result) void shareCard(test.result, here);
    },
    back() {
      closeShare();
      paint();
    },
  },
} satisfies Taps;

export const persona: Pane = {
  draw: () => html`
    <section class="sv-mbti">
      ${head('人格澄音测试', '芷日计划 · 小游戏', '12 / 24 题')}
      <div class="sv-body ${test.screen === 'question' && 'is-quiz'}" id="svMbtiBody" data-key="${test.screen}">${screenHTML()}</div>
      ${shareHTML()}
    </section>`,
  enter(left) {
    here = left;
    left.addEventListener('abort', () => {
      foldDist();
      closeShare();
    });
    enterTest();
  },
  atStake: () => (test.screen === 'question' ? '这次测试还没有做完，离开后要重新开始。' : ''),
  // With a picture open, back closes only that and answers true, so the overlay stays. Otherwise
  // it answers false and the overlay closes.
  back() {
    const wasOpen = closeShare();
    paint();
    return wasOpen;
  },
  taps: personaTaps,
};

function screenHTML(): Markup {
  // A result screen without a result falls through to the start screen.
  if (test.screen === 'result' && test.result) return resultHTML(test.result);
  if (test.screen === 'question') return questionHTML(test);
  return test.screen === 'waiting' ? waitingHTML() : startHTML();
}
