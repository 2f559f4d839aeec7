/*
 * Builds the dialog that stands between a tap on a vote button and the vote itself. One question
 * at a time is held in `asked`, so that other code can close it from outside. Every way out runs
 * through the same `close`, and `onOk` runs only after a tap on the confirming button.
 */
import { byId, closest, elementOf } from '../../core/markup/dom';
import { html, type Markup } from '../../core/markup/html';
import type { OpenLayer } from '../../shell/frame/layers';
import { putOnTop, takeAway } from '../../shell/frame/on-top';
import { seal } from './sections/parts';

interface Question {
  name: string;
  short: string;
  count: number;
  /** Votes that the member has; -1 when nobody knows. */
  left: number;
}

let asked: OpenLayer | null = null;

/** A vote cannot be taken back, so the member is asked. */
export function askVoteConfirm(question: Question, onOk: () => void): void {
  const cover = elementOf(cardHTML(question));
  byId('frame')?.append(cover);
  // `layer` is declared below; that works because `close` first runs after both exist, from a tap,
  // the back key or `closeVoteConfirm`.
  const close = (): void => {
    asked = null;
    cover.remove();
    takeAway(layer);
  };
  const layer = { element: cover, back: close, close };
  asked = layer;
  putOnTop(layer);
  requestAnimationFrame(() => cover.classList.add('show'));
  cover.addEventListener('click', ({ target }) => {
    const isOk = closest(target, '[data-tv-ok]') !== null;
    // A tap on the dark cover itself counts as cancelling, while one on the card's text does
    // nothing.
    if (!isOk && target !== cover && !closest(target, '[data-tv-cancel]')) return;
    // The question is gone before `onOk` runs, so whatever that paints or opens does not meet it.
    close();
    if (isOk) onOk();
  });
}

/** Without its journey the question would stand alone. */
export function closeVoteConfirm(): void {
  asked?.close();
}

function cardHTML({ name, short, count, left }: Question): Markup {
  return html`
    <div class="tv-confirm-mask" id="tvVoteConfirm" role="dialog" aria-modal="true" aria-label="确认投票">
      <div class="tv-confirm">
        ${seal(short)}
        <h3>确认投票</h3>
        <p>确定把 <b>${name}</b> 的 <b>${count}</b> 票投出去吗？</p>
        ${warning(count, left)}
        <small>投票后票数会立即扣除，不能撤回。</small>
        <div class="tv-acts">
          <button type="button" class="btn" data-tv-cancel>再想想</button>
          <button type="button" class="btn btn-primary" data-tv-ok>${left === 0 ? '知道了' : '确定投票'}</button>
        </div>
      </div>
    </div>`;
}

function warning(count: number, left: number): Markup | null {
  // Silent when `left` is -1 or enough: 5 left for 3 stays quiet, 2 left for 3 warns with the 2,
  // and 0 left gets the other words.
  if (left < 0 || left >= count) return null;
  const words = left
    ? `当前只剩 ${left} 票，确认后最多投出 ${left} 票。`
    : '当前没有可用票数，先去完成旅行任务领取票数。';
  return html`<div class="tv-warn">${words}</div>`;
}
