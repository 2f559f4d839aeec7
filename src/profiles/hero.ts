import { styleAddress } from '../core/base/safe';
import { attr, type Child, html, type Markup } from '../core/markup/html';
import { mediaUrl } from '../core/markup/media-address';
import type { User } from '../core/records';

/** From so many characters on a name is set smaller. */
const LONG_NAME = 10;

/** The head of a profile, on the member's own picture or on one of the app's grounds. */
export function heroHTML({ bgImg, bg = 0 }: User, isMe: boolean, inner: Child): Markup {
  const ground = bgImg
    ? html`class="profile-hero has-img" style="--photo: url('${styleAddress(mediaUrl(bgImg))}')"`
    : html`class="profile-hero bg-${bg}"`;
  return html`<section ${ground}${attr('data-me', isMe && '1')}>${inner}</section>`;
}

/** The name with what stands behind it. */
export function heroName({ name, nameColor }: User, otherwise: string, marks: Child): Markup {
  const shown = name || otherwise;
  const isLong = [...shown].length >= LONG_NAME;
  return html`
    <div class="hero-name${isLong && ' compact'}">
      <b${attr('style', nameColor && `color: ${nameColor}`)}>${shown}</b>${marks}
    </div>`;
}
