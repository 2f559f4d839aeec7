import { attr, html, type Markup } from '../../../core/markup/html';
import { use } from '../controls';
import { state } from '../state';

/** What can be reported here: a message in the treehole, a letter, an answer to one. */
export type ReportKind = 'treehole' | 'letter' | 'letter_reply';

export function reportButton(kind: ReportKind, id: string, label = '举报'): Markup {
  const target = `${kind}:${id}`;
  const isDone = state.reported.includes(target);
  return html`<button type="button"${use('data-md-report', target)}${attr('disabled', isDone)}>${label}</button>`;
}
