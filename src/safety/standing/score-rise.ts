import { byId } from '../../core/markup/dom';
import { countUp } from './count-up';

/** What the page says, and how far the figure has come on its way there. */
let known = 0;
let shown = 0;

/**
 * A score that has risen is worth a look: the number runs up, and ring and meter with it. One that has
 * sunk simply stands there.
 */
export function followScore(score: number, isNew: boolean): void {
  const figure = byId('secScoreNum');
  if (!figure || (!isNew && score === known)) return;
  const isRise = !isNew && shown > 0 && score > shown;
  known = score;
  countUp(figure, isRise ? shown : score, score, (value) => {
    shown = value;
    figure.textContent = String(value);
    byId('secScoreRing')?.style.setProperty('--score', String(value));
    byId('secMeterFill')?.style.setProperty('width', `${value}%`);
  });
  if (!isRise) return;
  playAnew(figure, 'sec-score-bump');
  playAnew(byId('secScoreRing'), 'sec-ring-bump');
}

function playAnew(element: HTMLElement | null, movement: string): void {
  element?.classList.remove(movement);
  // Between the two, the browser has to see it without.
  void element?.offsetWidth;
  element?.classList.add(movement);
}
