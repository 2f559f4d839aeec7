import { act } from './act';
import { html, type Markup } from './html';
import { icon } from './icons';

/** The mark of a verified member. A tap explains it. */
export function vBadge(cls: string, type?: string, sub?: string): Markup {
  const kind = type === 'yellow' ? 'yellow' : 'blue';
  const shown = (sub ?? '').replace(/[<>&"']/g, '');
  const name = shown || (kind === 'yellow' ? '个人认证' : '机构 / 工作室认证');
  const mark = html`<button type="button" class="vbadge ${kind} ${cls}"${act('v-info')} data-vtype="${kind}" data-vsub="${shown}" aria-label="${name}" title="${name}">${icon('check', 'vico')}</button>`;
  return shown
    ? html`<span class="vbadge-wrap">${mark}<em class="vsub">${shown}</em></span>`
    : mark;
}
