import { byId, markupOf, setMarkup } from '../../core/markup/dom';
import { html, join } from '../../core/markup/html';
import { render } from '../../shell/page/render';
import { watchRichField } from '../../shell/page/rich-field';
import type { Compose } from '../../shell/state/compose';
import { ui } from '../../shell/state/ui';
import { reduceRichText } from '../rich-body';
import { addComposeFile } from './add-media';
import { cleanPostText } from './record';

/** Whose words stand in the field. A composer that has just been emptied must not get them back. */
let shown: Compose | null = null;

/** Takes over what stands in the field, when there is one. */
export function readCompose(): void {
  const field = byId('composeText');
  const { compose } = ui;
  if (!field || compose !== shown) return;
  compose.text = cleanPostText(linesOf(field));
  // Empty lines alone would leave a gap above the pictures.
  compose.html = compose.text && markupOf(field).replaceAll('\u200B', '');
}

/** What lies beneath a layer is not laid out, and would have no words: it is uncovered for as long. */
function linesOf(field: HTMLElement): string {
  const covered = field.closest('.is-covered');
  covered?.classList.remove('is-covered');
  // biome-ignore lint/performance/useDomNodeTextContent: only this text has the lines that are seen
  const lines = field.innerText;
  covered?.classList.add('is-covered');
  return lines;
}

/**
 * The field's own markup is empty, and this fills it when the page or its post is new: a repaint that
 * wrote its words would put the caret to their front. What was pasted or stored passes the reader that all
 * posts pass.
 */
export function fillComposeField(isNew: boolean): void {
  const field = byId('composeText');
  const { compose } = ui;
  if (!field || (!isNew && compose === shown)) return;
  shown = compose;
  const { text, html: rich } = compose;
  setMarkup(field, rich ? reduceRichText(rich) : join(text.split('\n'), html`<br>`));
}

/** What is done in the field besides typing, until the composer is left. */
export function watchComposeField(signal: AbortSignal): void {
  document.addEventListener('selectionchange', keepRange, { signal });
  watchRichField('composeText', signal, (file) => void addComposeFile(file));
  byId('stage')?.addEventListener('input', nameSong, { signal });
}

/** Its preview shows the name as it is typed. */
function nameSong({ target }: Event): void {
  const { audio } = ui.compose;
  if (!audio || !(target instanceof HTMLInputElement) || target.id !== 'composeAudioTitle') return;
  audio.title = target.value;
  render();
}

/** A tap on "bold" takes the focus from the text; the button still has to know what was marked. */
function keepRange(): void {
  const selection = document.getSelection();
  const field = byId('composeText');
  const range = selection?.rangeCount ? selection.getRangeAt(0) : null;
  if (range && field?.contains(range.startContainer) && field.contains(range.endContainer)) {
    ui.composeRange = range.cloneRange();
  }
}
