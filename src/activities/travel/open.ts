/*
 * Opens the journey and wires it to the member's fingers. An opening resets the state, shows the
 * layer, attaches its listeners and then loads the data. Everything attached hangs on the signal
 * `left`, so closing the layer undoes it. Taps are found by their data attributes in one table,
 * while typing and scrolling have listeners of their own.
 */
import { byId } from '../../core/markup/dom';
import { onNewDay } from '../../shell/sync/new-day';
import { setWords } from '../../shell/words/words';
import { toSignIn } from '../to-sign-in';
import { closeVoteConfirm } from './confirm-vote';
import { copyLink, loadInvite } from './invitation';
import { addTaps, close, isOpen, openLayer, raise, renderPage, renderPart } from './layer';
import { cancelRetry, loadFirst, loadOverview, refresh } from './overview';
import { likeMessage, postMessage } from './postcards';
import { closeReportSheet, openReportSheet, submitReport } from './report';
import { POSTCARD, wordCount } from './sections/postcards';
import { regionCards } from './sections/regions';
import { beginAnew, state } from './state';
import { claimTask, vote } from './vote';

export function open(): void {
  // An open journey is only brought to the front: its state and listeners stay, and just a pending
  // vote question goes.
  if (isOpen()) {
    closeVoteConfirm();
    raise();
    return;
  }
  // Must come before `openLayer`, which draws from this state.
  beginAnew();
  const { element, left } = openLayer();
  element?.addEventListener('input', takeWords, { signal: left });
  // The scrolling box is new with each opening, and its event does not rise.
  element?.addEventListener('scroll', slideLand, { signal: left, capture: true, passive: true });
  left.addEventListener('abort', cancelRetry);
  left.addEventListener('abort', closeVoteConfirm);
  onNewDay(refresh, left);
  // Comes last, because loading paints into the open layer and gives up on failures when none is
  // open.
  loadFirst();
}

export const taps = addTaps({
  'data-tv-close': close,
  'data-tv-login'() {
    close();
    toSignIn();
  },
  'data-tv-retry': () => loadOverview(),
  'data-tv-board-toggle': toggleBoard,
  'data-tv-region-all': () => showRegions(true),
  'data-tv-region-back': () => showRegions(false),
  'data-tv-claim': claimTask,
  'data-tv-vote': (code, { dataset }) => vote(code, Number(dataset.count) || 1),
  'data-tv-invite': loadInvite,
  'data-tv-copy-link': copyLink,
  'data-tv-post': postMessage,
  'data-tv-like': likeMessage,
  'data-tv-report': openReportSheet,
  'data-tv-reason': submitReport,
  'data-tv-report-cancel': closeReportSheet,
});

/** The rows fold away above the button: the page follows it, or the member would stand far below the board. */
function toggleBoard(_: string, button: HTMLElement): void {
  // Measured before and after the repaint: a button that moves from 600 to 200 changes `scrollTop`
  // by -400 and so stays under the finger. This needs `renderPage` to paint at once and to keep
  // the button element.
  const { top } = button.getBoundingClientRect();
  state.boardExpanded = !state.boardExpanded;
  renderPage();
  const box = byId('tvScroll');
  if (box && !state.boardExpanded) box.scrollTop += button.getBoundingClientRect().top - top;
}

function showRegions(all: boolean): void {
  Object.assign(state, { regionAll: all, search: '' });
  renderPage();
}

/**
 * Each kind of field is known by its element type, as the page has one of each. Only the part that
 * depends on the words is painted again.
 */
function takeWords({ target }: Event): void {
  const { data } = state;
  if (target instanceof HTMLTextAreaElement) {
    setWords(POSTCARD, target.value);
    renderPart(wordCount());
  } else if (target instanceof HTMLSelectElement) {
    state.postcardRegion = target.value;
  } else if (target instanceof HTMLInputElement && data) {
    state.search = target.value;
    // Typing opens the full list; emptying the field does not fold it again.
    state.regionAll ||= target.value.trim() !== '';
    renderPart(regionCards(data));
    // What is found stands below it, where the keyboard lies.
    target.scrollIntoView({ block: 'start' });
  }
}

const FARTHEST = 400;

/** Far land moves little, near land much. */
function slideLand({ target }: Event): void {
  const box = byId('tvScroll');
  if (target !== box || !box) return;
  const view = box.querySelector<HTMLElement>('.tv-view');
  // Held at 400, so a scroll of 650 still gives 400 and the land stands still from there on.
  view?.style.setProperty('--y', String(Math.min(box.scrollTop, FARTHEST)));
}
