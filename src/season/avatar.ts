import { html, type Markup } from '../core/markup/html';
import { apiUrl } from './media-address';

interface Face {
  name?: string | undefined;
  photo?: string | undefined;
  level?: number | undefined;
}

/** A face in the season's lists. Its letter shows through when the picture does not come. */
export function seasonAvatar({ name, photo, level = 0 }: Face): Markup {
  const letter = [...(name ?? '')][0] ?? '芷';
  const ring = level >= 4 ? 'av-frame-2' : level >= 2 && 'av-frame-1';
  return html`
    <span class="sv-av ${ring}">${letter}${photo && html`<img class="avatar-img" src="${apiUrl(photo)}" alt="">`}</span>`;
}
