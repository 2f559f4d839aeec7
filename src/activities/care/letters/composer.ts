import { html, type Markup } from '../../../core/markup/html';
import { isProtected } from '../../../safety/minor/gate';
import { button, counterHTML } from '../parts';
import { state } from '../state';
import care from '../words.json';
import { LONGEST_LETTER, postLetter } from './write';

/** What the operators have taken, the whole feature or only the sending, and where to object. */
export function letterRestrictionHTML(form: 'all' | 'send'): Markup {
  const [title, text] =
    form === 'all'
      ? ['一起写信暂不可用', '您当前的一起写信功能已被限制使用']
      : ['部分功能受限', '您当前的一起写信“寄信”功能已被限制'];
  return html`
    <div class="md-lock">
      <b>${title}</b><p>${state.letters.restriction.message || text}</p><p>${care.letters.restricted}</p>
    </div>`;
}

export function letterWriteHTML(): Markup {
  const { minorBlocked, restriction } = state.letters;
  if (isProtected() || minorBlocked) {
    return html`<p class="md-lock">未成年人保护模式已开启，一起写信的寄信、收信与回复暂不开放。</p>`;
  }
  if (restriction.sendBlocked) return letterRestrictionHTML('send');
  return html`
    <div class="md-sheet-paper">
      <textarea class="md-ruled" id="mdLetterInput" data-words="letter" rows="5" maxlength="${LONGEST_LETTER}"
        aria-label="信的内容" placeholder="${care.letters.placeholder}"></textarea>
    </div>
    <div class="md-under"><span>每天最多寄 3 封</span>${counterHTML('mdLetterCount', 'letter', LONGEST_LETTER)}</div>
    <div class="md-acts">
      <small class="md-info">寄出后由系统匿名送达</small>
      ${button('#mdLetterPost', '寄出', postLetter.isBusy() && '寄出中…', 'btn btn-primary')}
    </div>`;
}
