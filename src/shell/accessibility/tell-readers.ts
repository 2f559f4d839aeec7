import { elementOf } from '../../core/markup/dom';
import { html } from '../../core/markup/html';

/** ms. Readers of the screen notice what is written into a line that they know, and not the line itself. */
const KNOWN_AFTER = 100;
/** By then it is heard, and nobody shall come upon it later. */
const GONE_AFTER = 3000;

let line: HTMLElement | null = null;
let timer = 0;

/** What everybody else sees for themselves, such as their comment in its place. */
export function tellReaders(words: string): void {
  line ??= makeLine();
  const write = (text: string): void => line?.replaceChildren(text);
  write('');
  clearTimeout(timer);
  timer = window.setTimeout(() => {
    write(words);
    timer = window.setTimeout(write, GONE_AFTER, '');
  }, KNOWN_AFTER);
}

function makeLine(): HTMLElement {
  const made = elementOf(html`<p class="for-readers" role="status"></p>`);
  document.body.append(made);
  return made;
}
