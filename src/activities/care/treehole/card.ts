import { attr, html, type Markup } from '../../../core/html';
import { ago } from '../../../core/time';
import type { Taps } from '../../../shell/layer';
import { once } from '../../../shell/once';
import { isAsking } from '../confirm';
import { loadHome } from '../load';
import { button, emptyHTML, failedHTML } from '../parts';
import { reportButton } from '../report/button';
import { state } from '../state';
import care from '../words.json';
import { wordsIn } from '../written';
import type { Whisper } from './record';
import { deleteTreehole, LONGEST_WHISPER, likeTreehole, ownTh, postTreehole } from './whispers';

/** Short messages without a name. */
export function treeholeHTML(): Markup {
  const length = (wordsIn('treehole') ?? '').length;
  return html`
    <section class="md-card md-tree" id="mdTreehole">
      <div class="md-tree-top"><h2>夜间树洞</h2><small>匿名陪伴</small></div>
      <div class="md-tree-in">
        <p class="md-text">${care.treehole.note}</p>
        <textarea class="md-area" id="mdThInput" data-words="treehole" rows="3" maxlength="${LONGEST_WHISPER}"
          aria-label="树洞留言" placeholder="写下此刻想说的话…"></textarea>
        <div class="md-under">
          <span id="mdThCount">${length} / ${LONGEST_WHISPER}</span>
          ${button('mdThPost', '发布', postTreehole.isBusy() && '发布中…', 'md-lamp')}
        </div>
        ${whispersHTML()}
      </div>
    </section>`;
}

function whispersHTML(): Markup {
  if (state.treeholeError) {
    const retry = attr('data-md-th-retry', '');
    return failedHTML('树洞留言暂时无法加载，请稍后重试', retry, askAgain.isBusy());
  }
  if (!state.treehole.length) {
    return emptyHTML('还没有留言', '如果愿意，可以写下此刻的心情，这里不显示昵称与头像');
  }
  const own = new Set(ownTh.read().map(({ id }) => id));
  return html`${state.treehole.map((one) => treeholeItem(one, own.has(one.id)))}`;
}

function treeholeItem({ id, text, ts, likes, liked }: Whisper, isOwn: boolean): Markup {
  return html`
    <article class="md-whisper" data-key="${id}">
      <small>匿名 · ${ago(ts)}</small><p data-md-quote>${text}</p>
      <div class="md-foot">
        <button type="button" class="${liked && 'on'}" data-md-like="${id}" aria-pressed="${String(liked)}">赞 ${likes}</button>
        ${reportButton('treehole', id)}
        ${isOwn && html`<button type="button" data-md-delete="${id}">${isAsking(`whisper ${id}`) ? '再次点击确认删除' : '删除'}</button>`}
      </div>
    </article>`;
}

export const treeholeTaps: Taps = {
  '#mdThPost': () => postTreehole(),
  'data-md-like': (whisper) => likeTreehole(whisper),
  'data-md-delete': deleteTreehole,
  'data-md-th-retry': () => askAgain(),
};

const askAgain = once(loadHome);
