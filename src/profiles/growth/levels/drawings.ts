/*
 * Holds the drawings of the levels as SVG path strings and wraps the chosen one in an svg element.
 * Shapes without a fill of their own take the text colour of the place they stand in, which is why
 * stroked lines say fill none. The round dot in each takes its colour from the --note variable of
 * the stylesheet. The fourth drawing uses one wing twice: its matrix turns x into 24 - x, so the
 * tip at 1.6 lands at 22.4.
 */
import { type Markup, trusted } from '../../../core/markup/html';

/** The six levels, each on a grid of 24: from a drop to a night full of stars. */
const LEVELS = [
  '<path d="M12 4.2c4 2.6 6.2 5.8 6.2 9.4a6.2 6.2 0 0 1-12.4 0c0-3.6 2.2-6.8 6.2-9.4z"/><g opacity=".5"><path fill="none" stroke="currentColor" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round" d="M5 20.6h14"/></g><circle cx="12" cy="13.8" r="2.2" fill="var(--note)"/>',
  '<path d="M11.3 13C6.3 13 3.3 10.3 3 5.3c5.2 0 8.3 2.7 8.3 7.7zM12.7 10.5c0-4.6 2.8-7.2 7.9-7.3-.1 4.9-2.9 7.3-7.9 7.3z"/><path fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round" d="M12 10v8.5"/><g opacity=".5"><path fill="none" stroke="currentColor" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round" d="M5 20.6h14"/></g><circle cx="12" cy="16.8" r="2" fill="var(--note)"/>',
  '<path fill="none" stroke="currentColor" stroke-width="1.9" stroke-linecap="round" stroke-linejoin="round" d="M12 21v-8M12 17.5l4-3.5M12 18.5 8 15"/><path fill="none" stroke="currentColor" stroke-width="1.9" stroke-linecap="round" stroke-linejoin="round" d="M7.4 11.6a5.6 5.6 0 1 1 9.2 0"/><g opacity=".5"><path fill="none" stroke="currentColor" stroke-width="1.7" stroke-linecap="round" stroke-linejoin="round" d="M3.9 13.6a9.6 9.6 0 1 1 16.2 0"/></g><circle cx="12" cy="8.6" r="2.4" fill="var(--note)"/>',
  '<path d="M11.2 18.5C5.5 18 1.8 13.5 1.6 5.2c0-.6.7-1 1.2-.6 1.7 1.4 3.2 2 5 2.4-.6.1-1.3.2-2.1.1 1.6 2 3.2 2.8 5.5 3.2z"/><path transform="matrix(-1 0 0 1 24 0)" opacity=".6" d="M11.2 18.5C5.5 18 1.8 13.5 1.6 5.2c0-.6.7-1 1.2-.6 1.7 1.4 3.2 2 5 2.4-.6.1-1.3.2-2.1.1 1.6 2 3.2 2.8 5.5 3.2z"/><circle cx="12" cy="14" r="2.3" fill="var(--note)"/>',
  '<path d="M12 21.5c-4.8 0-8.4-3.2-8.4-7.4 0-3.2 2.2-5.3 4.4-6.3C8 5 9.7 3 12 2.2c2.3.8 4 2.8 4 5.6 2.2 1 4.4 3.1 4.4 6.3 0 4.2-3.6 7.4-8.4 7.4z" opacity=".5"/><path fill="none" stroke="currentColor" stroke-width="1.9" stroke-linecap="round" stroke-linejoin="round" d="M12 21.5V12M12 17l3.6-3.2M12 15.4 8.8 12.6"/><circle cx="12" cy="8.8" r="2.6" fill="var(--note)"/>',
  '<path d="M12 1.8l1.9 4.8 4.9.4-3.7 3.3 1.2 4.9-4.3-2.7-4.3 2.7 1.2-4.9L5.2 7l4.9-.4z"/><g opacity=".5"><path fill="none" stroke="currentColor" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round" d="M2.5 17.6c2.4-1.7 4.3-1.7 6.4 0s4.1 1.7 6.3 0 4-1.7 6.3 0"/></g><path fill="none" stroke="currentColor" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round" d="M5.6 21.2c2.2-1.5 4-1.5 6.4 0 2.3-1.5 4.2-1.5 6.4 0"/><circle cx="12" cy="8.6" r="1.7" fill="var(--note)"/>',
] as const;

/**
 * Levels count from 1 and the list from 0, so level 6 reads index 5. The caller must pass 1 to 6,
 * as another number finds no drawing. The number only picks a string and is not itself written
 * into the markup. The svg is hidden from screen readers, so the level has to be written out next
 * to it, as the level card and the plan do.
 */
export function levelDrawing(lv: number): Markup {
  return trusted(
    `<svg viewBox="0 0 24 24" fill="currentColor" aria-hidden="true">${LEVELS[lv - 1]}</svg>`,
  );
}
