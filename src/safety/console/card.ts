import { type ActionName, act } from '../../core/markup/act';
import { attr, type Child, html, type Markup } from '../../core/markup/html';
import { carryOut } from './carry-out';

/** The stripe at a card's edge says what it is about before anything is read. */
export type Kind = 'post' | 'talk' | 'person' | 'apply' | '';

interface Card {
  kind: Kind;
  type: string;
  about: string;
  time: string;
  /** What was said, to be judged. */
  said?: string;
  more?: Child;
  why: Child;
  buttons?: Markup;
  /** What was decided. One line is enough then; a tap on it shows the rest. */
  result?: Markup | null;
}

export const QUOTE = 160;

/** Whoever was reported wrote it: cut between signs, and never markup. */
export function quoteOf(text: string, most: number = QUOTE): string {
  return [...text.slice(0, most * 2)].slice(0, most).join('');
}

export function card({ kind, type, about, time, said, more, why, buttons, result }: Card): Markup {
  if (result) {
    return html`
      <details class="adm-card ${kind} done">
        <summary><span class="adm-head"><b>${type}</b><span>${about}</span><i>已处理</i></span><span class="adm-why">${result}</span></summary>
        ${said && html`<p class="adm-say">${said}</p>`}${more}
        <p class="adm-why">${why}</p><time>${time}</time>
      </details>`;
  }
  const classes = ['adm-card', kind, !said && !more && 'bare'].filter(Boolean).join(' ');
  return html`
    <article class="${classes}">
      <div class="adm-head"><b>${type}</b><span>${about}</span><time>${time}</time></div>
      ${said && html`<p class="adm-say">${said}</p>`}${more}
      <p class="adm-why">${why}</p>
      ${buttons}
    </article>`;
}

interface Button {
  words: string;
  action: ActionName;
  id: string;
  /** What it decides about: it rests while the server is asked. */
  about: string;
  danger?: boolean;
}

export function button({ words, action, id, about, danger }: Button): Markup {
  return html`<button type="button" class="${danger ? 'adm-btn bad' : 'adm-btn'}"${act(action, id)}${attr('disabled', carryOut.isBusy(about))}>${words}</button>`;
}
