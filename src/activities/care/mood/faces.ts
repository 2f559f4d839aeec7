import { html, type Markup, trusted } from '../../../core/markup/html';

/** Two dots and a mouth, from very bad to very good. */
const MOODS = [
  ['很不好', 'M9.5 23.5Q16 14.5 22.5 23.5'],
  ['不太好', 'M9.5 22Q16 18.5 22.5 22'],
  ['一般', 'M9.5 20.5h13'],
  ['还不错', 'M9.5 19.5Q16 23.5 22.5 19.5'],
  ['很好', 'M9.5 18.5Q16 27 22.5 18.5'],
] as const;

export const MOOD_VALUES = MOODS.map((_, i) => i + 1);

export function moodLabel(value: number): string {
  return MOODS[value - 1]?.[0] ?? '';
}

export function moodFace(value: number): Markup {
  const mouth = trusted(`<path d="${MOODS[value - 1]?.[1] ?? ''}"/>`);
  return html`<svg viewBox="0 0 32 32" fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" aria-hidden="true"><path stroke-width="3" d="M10.5 12h.01M21.5 12h.01"/>${mouth}</svg>`;
}
