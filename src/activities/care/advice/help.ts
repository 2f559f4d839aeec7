import { html, type Markup } from '../../../core/markup/html';
import { icon } from '../../../core/markup/icons';
import type { Taps } from '../../../shell/frame/layer';
import { call, HELPERS } from '../../../shell/phone/call';
import { copyText } from '../../../shell/phone/copy';
import { careIcon } from '../icons';
import care from '../words.json';

const DRAWINGS: Readonly<Record<string, Markup>> = {
  phone: careIcon('phone'),
  heart: icon('heart'),
  document: careIcon('document'),
  people: icon('users'),
};

/** Where real help is. Its numbers can be called with one tap. */
export function helpHTML(): Markup {
  return html`
    <section id="mdHelp">
      <h2 class="md-title">专业求助渠道<small>需要时可以这样获得帮助</small></h2>
      <div class="md-card">
        ${care.help.map(
          (row) => html`
            <div class="md-help-row">${DRAWINGS[row.icon]}<div><b>${row.title}</b><p>${withNumbers(row.text)}</p></div></div>`,
        )}
        <p class="md-note">本专区不承诺疗效、不诱导付费、不推荐任何付费课程。</p>
      </div>
    </section>`;
}

export function disclaimerHTML(): Markup {
  return html`
    <section class="md-disclaimer">
      ${care.disclaimer.map(({ strong, text }) => html`<p>${strong && html`<b>${strong}</b>`}${withNumbers(text)}</p>`)}
    </section>`;
}

const NUMBERS = new Set<string>(HELPERS.map(([, number]) => number));

/** Every help number in a text becomes a link that calls it. */
export function withNumbers(text: string): Markup {
  return html`${text
    .split(/(\d+)/)
    .map((part) =>
      NUMBERS.has(part) ? html`<a class="md-help-num" href="tel:${part}">${part}</a>` : part,
    )}`;
}

/** Long enough for a slow phone to bring up its dialler, which hides the page. */
const DIALLER_IS_THERE = 2500;

export const helpTaps = {
  '.md-help-num'(_, link) {
    call(link.textContent);
    setTimeout(copyNumber, DIALLER_IS_THERE, link.textContent);
  },
} satisfies Taps;

/** Not every device can call from a page. Then the number is at hand for the phone's own keys. */
function copyNumber(number: string): void {
  if (!document.hidden) copyText(number, `${number} 已复制，打开手机的拨号键盘，粘贴就能拨打`);
}
