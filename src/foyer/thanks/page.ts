import { type ActionName, act } from '../../core/markup/act';
import { attr, html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { ui } from '../../shell/state/ui';
import { LAST_STEP, thanksStepBody } from './steps';

/** A letter that the reader uncovers step by step, with its own music. */
export function renderThanks(): Markup {
  const shown = Math.min(LAST_STEP, Math.max(0, ui.thanksStep || 0));
  const steps = Array.from({ length: LAST_STEP + 1 }, (_, step) => step);
  return html`
    <div class="page thanks-page">
      <div class="thanks-bar">
        <button type="button" class="thanks-btn"${act('go-back')}>${icon('back')}返回</button>
        ${musicButton()}
      </div>
      <div class="thanks-scroll">
        <img class="thanks-hero" src="thanks-hero.jpg" alt="感谢有你 · 岚汐社区" width="780" height="1040">
        <div class="thanks-body">
          <header class="thanks-hook">
            <span class="kicker">THANK YOU · 2026</span>
            <h1>写给每个支持<br>檀芷歌二创的人</h1>
            <p>感谢每一次相遇，也感谢你愿意陪我们走到这里。</p>
          </header>
          <div class="thanks-progress" aria-hidden="true">${steps.map((step) => html`<i${attr('class', step <= shown && 'on')}></i>`)}</div>
          ${steps.slice(0, shown + 1).map(thanksStepBody)}
          <div class="thanks-actions">
            ${shown < LAST_STEP ? button('thanks-next', html`继续往下看${icon('chevronRight')}`) : button('thanks-restart', html`再看一遍`)}
          </div>
        </div>
      </div>
    </div>`;
}

function musicButton(): Markup {
  const { thanksMuted } = ui;
  return html`<button type="button" class="thanks-btn${thanksMuted && ' off'}"${act('thanks-music')} aria-label="背景音乐" aria-pressed="${String(!thanksMuted)}">${icon('music')}<span>${thanksMuted ? '音乐已关' : '音乐'}</span></button>`;
}

function button(action: ActionName, label: Markup): Markup {
  return html`<button type="button" class="btn${action === 'thanks-restart' && ' ghost'}"${act(action)}>${label}</button>`;
}
