import { byId, markupOf, setMarkup } from '../../core/dom';
import { html, join } from '../../core/html';
import { ui } from '../../shell/ui';
import { reduceRichText } from '../rich-body';
import { cleanPostText } from './record';

/** Takes over what stands in the field. Without one the record stays as it is. */
export function readCompose(): void {
  const field = byId('composeText');
  if (!field) return;
  // biome-ignore lint/performance/useDomNodeTextContent: only this text has the lines that are seen
  ui.compose.text = cleanPostText(field.innerText);
  ui.compose.html = markupOf(field).replaceAll('\u200B', '');
}

/**
 * The field's own markup is empty, and this fills it when the page is new: a repaint that wrote its words
 * would put the caret to their front. What was pasted or stored passes the reader that all posts pass.
 */
export function fillComposeField(): void {
  const field = byId('composeText');
  const { text, html: rich } = ui.compose;
  if (field) setMarkup(field, rich ? reduceRichText(rich) : join(text.split('\n'), html`<br>`));
}
