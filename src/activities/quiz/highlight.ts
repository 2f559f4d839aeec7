import { type Child, html, type Markup } from '../../core/markup/html';

type Inside = (words: string) => Child;

/** The explanation with its key point, the right answer, and all titles marked. One may lie in the other. */
export function highlightExp(words: string, answer: string): Markup {
  const answers = (inside: Inside) => (piece: string) => markAnswer(piece, answer, inside);
  const titles = (inside: Inside) => (piece: string) => markTitles(piece, inside);
  const plain: Inside = (piece) => piece;
  const mark = answer.includes('《') ? answers(titles(plain)) : titles(answers(plain));
  return html`${mark(words)}`;
}

function markAnswer(words: string, answer: string, inside: Inside): Child {
  // A single sign would be found in half of all words.
  if (answer.length < 2) return inside(words);
  const mark = html`<mark class="qz-hl">${inside(answer)}</mark>`;
  return words.split(answer).map((piece, i) => [i > 0 && mark, inside(piece)]);
}

/** Works and proper names stand in these brackets. */
const TITLE = /(《[^》]{1,28}》)/;

function markTitles(words: string, inside: Inside): Child {
  const mark = (title: string) => html`<mark class="qz-hl2">${inside(title)}</mark>`;
  return words.split(TITLE).map((piece, i) => (i % 2 ? mark(piece) : inside(piece)));
}
