import { emblem } from '../../../core/markup/emblems';
import { html, type Markup, trusted } from '../../../core/markup/html';
import type { Achievement } from '../../../core/records';
import { ACHIEVEMENTS, QUALITY_LABEL, type Quality } from '../../../core/rules/achievements';
import { GROUNDS } from './grounds';

export function qualityOf({ quality }: Achievement): Quality {
  return quality === 'legend' || quality === 'myth' ? quality : 'rare';
}

export function qualityTag(one: Achievement): Markup {
  return html`<span class="ach-q">${QUALITY_LABEL[qualityOf(one)]}</span>`;
}

/** An achievement as a thing to be proud of; only its outline before it is got. */
export function medal(one: Achievement, size: number): Markup {
  const quality = qualityOf(one);
  const known = ACHIEVEMENTS.find(({ key }) => key === one.key);
  const ground = shade(one.color || known?.color || '#2F6BFF', quality === 'myth' ? 0.42 : 0.86);
  return html`
    <span class="medal ${quality}${!one.got && ' off'}" style="--s: ${size}px${one.got && `; --c: ${ground}`}">
      ${trusted(`<svg viewBox="0 0 48 48" aria-hidden="true">${GROUNDS[quality]}</svg>`)}${emblem(one.key)}<b>${one.mark}</b>
    </span>`;
}

/** A colour made darker, so that the drawing on it can be seen. */
function shade(colour: string, part: number): string {
  const digits = colour.slice(1);
  const width = digits.length < 6 ? 1 : 2;
  const channels = [0, 1, 2].map((i) => {
    const value = Number.parseInt(digits.slice(i * width, (i + 1) * width), 16);
    return Math.round(value * (width === 1 ? 17 : 1) * part);
  });
  return `rgb(${channels.join(' ')})`;
}
