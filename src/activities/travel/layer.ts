import { byId } from '../../core/markup/dom';
import { html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { paintList } from '../../core/markup/paint';
import { createLayer } from '../../shell/frame/layer';
import { colourOf } from '../../shell/frame/system-bars';
import { wordsIn } from '../../shell/words/words';
import { use } from './controls';
import { screenHTML } from './page';
import { POSTCARD } from './sections/postcards';
import { reportSheet } from './sections/report-sheet';
import { state } from './state';

/** Counts the openings: each begins at the top. */
let opening = 0;

const layer = createLayer({
  id: 'tvLayer',
  label: '跟着芷歌去旅行',
  draw: () => html`
    <div class="tv-body" id="tvBody" data-key="${opening}">
      <header class="tv-head">
        <button type="button" class="tv-back"${use('data-tv-close')} aria-label="返回">${icon('back')}</button>
        <div><b>跟着芷歌去旅行</b><small id="tvSeason">${state.data?.season.name || '澄音季'}</small></div>
      </header>
      <div class="tv-scroll" id="tvScroll"><div class="tv-page" id="tvPage">${screenHTML()}</div></div>
    </div>
    ${state.reporting && reportSheet(state.reporting)}`,
  painted: settle,
  back: goBack,
  bars: () => ({ status: colourOf('--tv-wall'), darkIcons: true, foot: colourOf('--bg') }),
});

/** `renderPage` brings the page in line with the state, `raise` the open layer to the top. */
export const { isOpen, open: raise, close, addTaps, paint: renderPage } = layer;

/** Shows the layer as the state has it. `left` ends when it closes. */
export function openLayer(): { element: HTMLElement | null; left: AbortSignal } {
  opening++;
  layer.open();
  return layer;
}

/** Brings a single list of the layer up to date. */
export function renderPart(rows: Markup): void {
  if (layer.isOpen() && layer.element) paintList(layer.element, rows);
}

function settle(): void {
  fillFields();
  if (state.screen !== 'page' || state.revealed) return;
  state.revealed = true;
  reveal();
}

type Field = HTMLInputElement | HTMLTextAreaElement | HTMLSelectElement;

/** What members write is in the state, and never in the markup: a repaint could disturb the keyboard. */
function fillFields(): void {
  const words = {
    tvSearch: state.search,
    tvMsgInput: wordsIn(POSTCARD) ?? '',
    tvMsgRegion: state.postcardRegion,
  };
  for (const [id, value] of Object.entries(words)) {
    const field = byId(id) as Field | null;
    if (field && field.value !== value) field.value = value;
  }
}

/** The blocks come in one after the other, once an opening. */
function reveal(): void {
  for (const [i, block] of [...(byId('tvPage')?.children ?? [])].entries()) {
    block.classList.add('tv-rise');
    if (block instanceof HTMLElement) block.style.animationDelay = `${Math.min(i * 50, 300)}ms`;
  }
}

/** The phone's back key: what lies on top, then the journey itself. */
function goBack(): void {
  if (state.reporting) {
    state.reporting = null;
    renderPage();
  } else {
    layer.close();
  }
}
