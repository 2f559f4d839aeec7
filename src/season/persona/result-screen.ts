/*
 * Draws the result of a finished test: the words for the type, a bar for each axis, and the
 * frequency section when it is unfolded. It holds no state; its buttons carry data-mb values that
 * the persona pane answers.
 */
import { attr, html, type Markup } from '../../core/markup/html';
import { use } from '../controls';
import { distHTML, isUnfolded } from './distribution';
import { textsOf } from './questions';
import { axisBars, type Result } from './score';

/**
 * For an unknown type the words are those of INFP, while the heading still shows the given
 * letters.
 */
export function resultHTML({ type, count }: Result): Markup {
  const { name, plain, desc, why, fit, watch } = textsOf(type);
  const reasons = [
    ['为什么说像你', why],
    ['你适合什么样的事', fit],
    ['需要留意的地方', watch],
  ];
  // Read once, so the button's label, aria-expanded and the hidden section agree within one
  // drawing.
  const isOpen = isUnfolded();
  return html`
    <section class="sv-type">
      <i class="sv-persona"></i>
      <small>YOUR SONAVEL TYPE</small><b>${type}</b><h2>${name}</h2><p>${plain || desc}</p>
    </section>
    ${reasons.map(([title, words]) => html`<section class="sv-why"><b>${title}</b><p>${words}</p></section>`)}
    <div class="sv-axes">${axisBars(count).map(axis)}</div>
    <button type="button" class="btn btn-primary wide"${use('data-mb', 'again')}>再测一次</button>
    <button type="button" class="btn wide"${use('data-mb', 'dist')}${attr('aria-expanded', String(isOpen))}>${isOpen ? '收起人格占比' : '查看全部人格占比'}</button>
    <button type="button" class="btn wide"${use('data-mb', 'share')}>生成分享图</button>
    <div id="svDist"${attr('hidden', !isOpen)}>${isOpen && distHTML(type)}</div>
    <p class="sv-note">这是一个自我观察的小游戏，不是心理诊断，也不代表你只能这样。选更像你平时的答案就好。</p>`;
}

function axis({ left, right, isLeft, share }: ReturnType<typeof axisBars>[number]): Markup {
  return html`
    <div class="sv-axis">
      <b class="${!isLeft && 'off'}">${left}</b>
      <span><i class="${!isLeft && 'right'}" style="width: ${share}%"></i></span>
      <b class="${isLeft && 'off'}">${right}</b>
    </div>`;
}
