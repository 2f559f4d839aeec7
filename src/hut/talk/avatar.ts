import { html, type Markup } from '../../core/markup/html';

/** Her picture, at one of three sizes. */
export function chatAvatar(size: '' | 'lg' | 'xl' = ''): Markup {
  return html`<img class="zhiri-face ${size}" src="img/zhiri-zhige.jpg" alt="檀芷歌">`;
}
