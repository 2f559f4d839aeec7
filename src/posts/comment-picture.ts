import { html, type Markup } from '../core/markup/html';
import { isGifUrl, mediaUrl, posterUrl } from '../core/markup/media-address';
import { pictureHooks } from '../core/markup/picture-hooks';

/** A picture of a comment, sent or not. One that moves shows its first frame until it is opened. */
export function commentPicture(address: string, alt: string, isGif = isGifUrl(address)): Markup {
  const whole = mediaUrl(address);
  return html`<img src="${isGif ? mediaUrl(posterUrl(address)) : whole}" alt="${alt}" loading="lazy" decoding="async" data-fallback="${whole}"${pictureHooks('post')}>${isGif && html`<span class="gif-badge">GIF</span>`}`;
}
