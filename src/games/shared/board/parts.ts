import { attr, type Child, html, type Markup } from '../../../core/html';
import { coinBadge } from '../daily-coins';

/**
 * What the screens of all games are made of. `use` is the attribute that makes a control of the game's own,
 * such as `data-gm="back"`.
 */

/** The head of a game: the way back, what this is, and the coins of the hut. */
export function gameHead(
  prefix: string,
  back: Markup,
  title: string,
  sub: string,
  more: Child = null,
): Markup {
  return html`<header class="nav bd-head">
    <button type="button" class="bd-back" ${back} aria-label="返回">‹</button>
    <div class="nav-mid">
      <b class="nav-title" id="${prefix}Title">${title}</b><span class="nav-sub" id="${prefix}Sub">${sub}</span>
    </div>
    <div class="bd-head-end">${more}<span class="bd-coin" id="${prefix}Coin">${coinBadge()}</span></div>
  </header>`;
}

/** Her face and what she says. The words carry the id, for they are said anew with every move. */
export function herWords(
  words: string,
  about: { name?: string; small: string; id?: string },
): Markup {
  return html`<span class="bd-face"><img src="img/zhiri-zhige.jpg" alt=""></span>
    <div class="bd-words">
      <span class="bd-who"><b>${about.name ?? '芷歌'}</b><small>${about.small}</small></span>
      <p${attr('id', about.id)}>${words}</p>
    </div>`;
}

/** A way on, as a row of a list: `go` says what it leads to. */
export function goRow(use: Markup, title: string, text: string, go = '查看 ›'): Markup {
  return html`<button type="button" class="row" ${use}>
    <span class="row-main"><b>${title}</b><small>${text}</small></span><span class="bd-go">${go}</span>
  </button>`;
}

export function levelButton(use: Markup, level: string, label: string, text: string): Markup {
  return html`<button type="button" class="bd-level ${level}" ${use}>
    <span class="row-main"><b>${label}</b><small>${text}</small></span>
  </button>`;
}

/** A question or card over the board; as a sheet it sits at the foot and leaves the board in sight. */
export function gameDialog(prefix: string, content: Markup, isSheet = false): Markup {
  return html`<div id="${prefix}ModalMask" class="${prefix}-modal-mask bd-mask ${isSheet && `${prefix}-sheet bd-sheet`}">${content}</div>`;
}

/** What a question asks, and its answers. The last one is what most will want. */
export function question(
  title: string,
  text: Child,
  answers: readonly (readonly [label: string, use: Markup])[],
): Markup {
  return html`<div class="bd-modal" role="dialog" aria-modal="true" aria-label="${title}">
    <h3>${title}</h3>
    <p>${text}</p>
    <div class="bd-acts">
      ${answers.map(
        ([label, use], i) =>
          html`<button type="button" class="btn ${i === answers.length - 1 && 'btn-primary'}" ${use}>${label}</button>`,
      )}
    </div>
  </div>`;
}
