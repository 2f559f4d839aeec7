import { type ActionName, act } from '../core/markup/act';
import { type Child, html, type Markup } from '../core/markup/html';
import { type IconName, icon } from '../core/markup/icons';

/** A row that leads somewhere from the member's own pages. */
export interface Way {
  action: ActionName;
  drawing: IconName;
  label: string;
  about?: string;
  value?: Child;
  isDanger?: true;
}

export function wayHTML({ action, drawing, label, about, value, isDanger }: Way): Markup {
  return html`
    <button type="button" class="row${isDanger && ' danger'}"${act(action)}>
      ${icon(drawing)}
      <span class="row-main"><b>${label}</b>${about && html`<small>${about}</small>`}</span>
      ${value && html`<span class="row-val">${value}</span>`}${icon('chevronRight', 'chev')}
    </button>`;
}
