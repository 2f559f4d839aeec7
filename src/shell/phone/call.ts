import { tell } from '../../core/base/native';
import { act } from '../../core/markup/act';
import { html, type Markup } from '../../core/markup/html';

/** Who helps at once. Whoever needs them may have neither an account nor a line. */
export const HELPERS = [
  ['心理援助', '12356'],
  ['急救', '120'],
  ['报警', '110'],
] as const;

export function helpersHTML(): Markup {
  return html`<p class="dialog-desc">需要帮助时，不用登录也能拨打：</p><div class="chips dialog-desc">${HELPERS.map(([name, number]) => html`<button type="button" class="chip"${act('mental-call', number)}>${name} ${number}</button>`)}</div>`;
}

/** The phone's own page would be lost to a link that its web view does not know: the shell opens it. */
export function call(number: string | null): void {
  const address = `tel:${number}`;
  if (!tell('openUrl', address)) location.href = address;
}
