import { byId } from '../../core/markup/dom';
import { html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { createLayer } from '../../shell/frame/layer';
import { isGuest } from '../../shell/state/guest';
import { use } from './controls';
import { stopTimer } from './countdown';
import { exitHTML, veilHTML } from './screens/covers';
import { detailScreen } from './screens/detail';
import { guestScreen } from './screens/guest';
import { introScreen } from './screens/intro';
import { playScreen } from './screens/play';
import { resultScreen } from './screens/result';
import { isEngaged, isPlaying, newStep, state } from './state';

/** The lake runs up behind the phone's own bars. */
const LAKE = '#0B4C6B';

export const layer = createLayer({
  id: 'qzLayer',
  label: '挑战答题',
  draw,
  enter(left) {
    left.addEventListener('abort', () => {
      // A question that ran out later would be answered for whoever is signed in by then.
      stopTimer();
      newStep();
    });
  },
  back: goBack,
  atStake: () => (isEngaged() ? '正在进行的这一轮答题会按错误结算。' : ''),
  bars: () => ({ status: LAKE, darkIcons: false, foot: LAKE }),
});

const SCREENS = {
  intro: introScreen,
  play: playScreen,
  result: resultScreen,
  detail: detailScreen,
};

function draw(): Markup {
  return html`
    <div class="qz-body" id="qzBody">
      <header class="qz-head">
        <button type="button" class="qz-back"${use('data-qz', 'close')} aria-label="返回">${icon('back')}</button>
        <div class="qz-head-tx"><b>挑战答题</b><small>岚汐 · 和芷歌一起答题</small></div>
        <span class="qz-chip">11.28 — 12.28</span>
      </header>
      <div class="qz-scroll" id="qzScroll">${page()}</div>
    </div>
    ${veilHTML()}
    ${state.asksExit && isPlaying() && exitHTML()}
    ${state.pictureCard}
    ${state.inviteCard}`;
}

/** Each screen, and each question, is built anew. */
function page(): Markup {
  const [key, content] = screen();
  return html`<div class="qz-page" id="qzPage" data-key="${key}">${content}</div>`;
}

function screen(): [key: string, content: Markup] {
  if (isGuest()) return ['guest', guestScreen()];
  if (state.waiting) {
    return ['wait', html`<p class="qz-wait" role="status">${state.waiting}</p>`];
  }
  const question = state.view === 'play' && state.current?.number;
  return [`${state.view}${question || ''}`, SCREENS[state.view]()];
}

type View = typeof state.view;

/** Leads to a screen that has to be fetched. The returned function tells whether it is still wanted. */
export function waitFor(view: View, words: string): () => boolean {
  const isWanted = newStep();
  Object.assign(state, { view, waiting: words, error: '', asksExit: false });
  layer.paint();
  return isWanted;
}

/** Shows a screen from its top. */
export function arrive(view: View): void {
  Object.assign(state, { view, waiting: '' });
  layer.paint();
  const box = byId('qzScroll');
  if (box) box.scrollTop = 0;
}

/** Leaving a run settles it as lost, so the member is asked first. */
export function close(): void {
  if (isPlaying()) {
    state.asksExit = true;
    layer.paint();
    return;
  }
  layer.close();
}

/** The phone's back key: what lies on top, then the way that the screen's own button takes. */
function goBack(): void {
  if (state.busy) return;
  if (state.inviteCard || state.pictureCard) {
    state[state.inviteCard ? 'inviteCard' : 'pictureCard'] = null;
  } else if (state.asksExit) {
    state.asksExit = false;
  } else if (state.view === 'detail' && state.result) {
    state.view = 'result';
  } else {
    close();
    return;
  }
  layer.paint();
}
