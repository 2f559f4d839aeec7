import { attr, html, type Markup } from '../../core/markup/html';
import { type ButtonId, use } from './controls';

/** A button that says what it waits for. */
export function button(id: ButtonId, label: string, busy: string | false, look = 'btn'): Markup {
  return html`<button type="button" class="${look}"${use(id)}${attr('disabled', busy !== false)}>${busy || label}</button>`;
}

export function emptyHTML(title: string, line: string): Markup {
  return html`<div class="md-empty"><b>${title}</b><p>${line}</p></div>`;
}

/** What did not come, and the way to ask again. */
export function failedHTML(line: string, retry: Markup, isAsking: boolean): Markup {
  return html`
    <div class="md-empty" role="alert">
      <b>服务端暂时不可用</b><p>${line}</p>
      <button type="button" class="md-link"${retry}${attr('disabled', isAsking)}>${isAsking ? '正在重试…' : '点这里重试'}</button>
    </div>`;
}

/** How long the words of a field are; the layer fills it in. */
export function counterHTML(id: string, place: string, most: number): Markup {
  return html`<span id="${id}" data-counts="${place}" data-most="${most}"></span>`;
}
