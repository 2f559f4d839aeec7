import { html, type Markup } from '../../../core/markup/html';
import { icon } from '../../../core/markup/icons';

export interface Day {
  state: 'on' | 'now' | 'gift' | '';
  /** Its place in the run of seven, from 1. */
  place: number;
  /** What the seventh day brings besides the usual. */
  bonus: number;
}

const RUN = 7;

/** The run of seven days in which the next check-in falls, or today's has fallen. */
export function weekOf(streak: number, isDoneToday: boolean): Day[] {
  const before = Math.max(0, isDoneToday ? streak - 1 : streak);
  const first = before - (before % RUN);
  return Array.from({ length: RUN }, (_, i) => {
    const isLast = i === RUN - 1;
    const day = first + i;
    const state = day < streak ? 'on' : day === before ? 'now' : isLast ? 'gift' : '';
    return { state, place: i + 1, bonus: isLast ? (((day + 1) / RUN) % 2 ? 8 : 16) : 0 };
  });
}

/** Seven notes on a string; the last one is a present. */
export function weekHTML(streak: number, isDoneToday: boolean, isFresh: boolean): Markup {
  const days = weekOf(streak, isDoneToday);
  const latest = days.filter((day) => day.state === 'on').length;
  return html`
    <div class="lvl-week" aria-hidden="true">
      ${days.map(({ state, place, bonus }) => {
        const isNew = isFresh && place === latest;
        return html`
          <span class="${state}${isNew && ' new'}">
            <i>${state === 'on' ? icon('check') : bonus ? icon('gift') : place}</i>${state === 'now' ? '今天' : bonus > 0 && `+${bonus}`}
          </span>`;
      })}
    </div>`;
}
