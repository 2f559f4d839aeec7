/*
 * Draws the card for short messages without a name: the field to write in, the list below it and
 * the controls of each message. It draws from state.treehole and from the ids kept on this phone,
 * while the taps at the end pass each deed on to the functions that talk to the server. Opening a
 * further page changes only the state and paints, without a request.
 */
import { ago } from '../../../core/base/time';
import { html, type Markup } from '../../../core/markup/html';
import type { Taps } from '../../../shell/frame/layer';
import { once } from '../../../shell/page/once';
import { isAsking } from '../confirm';
import { use } from '../controls';
import { paint } from '../layer';
import { loadHome } from '../load';
import { button, counterHTML, emptyHTML, failedHTML } from '../parts';
import { reportButton } from '../report/button';
import { state } from '../state';
import care from '../words.json';
import type { Whisper } from './record';
import { deleteTreehole, LONGEST_WHISPER, likeTreehole, ownTh, postTreehole } from './whispers';

/** Short messages without a name. */
export function treeholeHTML(): Markup {
  return html`
    <section class="md-card md-tree" id="mdTreehole">
      <div class="md-tree-top"><h2>夜间树洞</h2><small>匿名陪伴</small></div>
      <div class="md-tree-in">
        <p class="md-text">${care.treehole.note}</p>
        <textarea class="md-area" id="mdThInput" data-words="treehole" rows="3" maxlength="${LONGEST_WHISPER}"
          aria-label="树洞留言" placeholder="写下此刻想说的话…"></textarea>
        <div class="md-under">
          ${counterHTML('mdThCount', 'treehole', LONGEST_WHISPER)}
          ${button('#mdThPost', '发布', postTreehole.isBusy() && '发布中…', 'md-lamp')}
        </div>
        ${whispersHTML()}
      </div>
    </section>`;
}

/** Further down stands where real help is. A busy night must not push it out of reach. */
const ON_PAGE = 20;

/**
 * A failed load comes before the test for an empty list, so that a failure is not shown as "no
 * messages yet".
 */
function whispersHTML(): Markup {
  if (state.treeholeError) {
    const retry = use('data-md-th-retry');
    return failedHTML('树洞留言暂时无法加载，请稍后重试', retry, askAgain.isBusy());
  }
  if (!state.treehole.length) {
    return emptyHTML('还没有留言', '如果愿意，可以写下此刻的心情，这里不显示昵称与头像');
  }
  // Gathered once per drawing, so that each message needs only a lookup to learn whether it gets a
  // delete button.
  const own = new Set(ownTh.read().map(({ id }) => id));
  // With 45 messages and two pages open, 40 are shown along with the button for more. The third
  // page shows all 45 and the button goes.
  const shown = state.treehole.slice(0, state.treeholePages * ON_PAGE);
  return html`
    ${shown.map((one) => treeholeItem(one, own.has(one.id)))}
    ${shown.length < state.treehole.length && html`<button type="button" class="md-link md-more"${use('data-md-th-more')}>查看更多留言</button>`}`;
}

/**
 * The key given to isAsking must match the one that deleteTreehole confirms with, or the label
 * would not change after the first tap.
 */
function treeholeItem({ id, text, ts, likes, liked }: Whisper, isOwn: boolean): Markup {
  return html`
    <article class="md-whisper" data-key="${id}">
      <small>匿名 · ${ago(ts)}</small><p data-md-quote>${text}</p>
      <div class="md-foot">
        <button type="button" class="${liked && 'on'}"${use('data-md-like', id)} aria-pressed="${String(liked)}">赞 ${likes}</button>
        ${reportButton('treehole', id)}
        ${isOwn && html`<button type="button"${use('data-md-delete', id)}>${isAsking(`whisper ${id}`) ? '再次点击确认删除' : '删除'}</button>`}
      </div>
    </article>`;
}

export const treeholeTaps = {
  '#mdThPost': () => postTreehole(),
  'data-md-like': (whisper) => likeTreehole(whisper),
  'data-md-delete': deleteTreehole,
  'data-md-th-more'() {
    state.treeholePages++;
    paint();
  },
  'data-md-th-retry': () => askAgain(),
} satisfies Taps;

/**
 * Declared below its uses, which is fine because they run only on drawing or tapping, after the
 * whole module has been evaluated.
 */
const askAgain = once(loadHome);
